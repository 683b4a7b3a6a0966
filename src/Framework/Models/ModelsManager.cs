using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Engine;
using GameModels;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// Makes every model of the application once and in order: the first with the framework, the others around the start of the game. It also
/// tells the models when the game restarts, and saves those that are stored in the preferences.
/// </summary>
public sealed class ModelsManager : Singleton<ModelsManager>
{
    const string LogGroup = "Prefs";

    readonly Dictionary<Type, SaveableModel> _saveable = [];
    readonly Dictionary<Type, BaseModel> _all = [];
    readonly List<(Type Type, int Phase)> _registrations = new(32);
    bool _isRestarting;

    /// <summary>All models, in the order in which they were made.</summary>
    public IReadOnlyCollection<BaseModel> AllModels => _all.Values;

    /// <summary>Registers a class that <see cref="RegisterAll"/> does not see. A second call does nothing.</summary>
    public void Register<T>() where T : BaseModel, new() => Register(typeof(T));

    /// <summary>Registers every public model class of the program, so that nobody has to remember a new one.</summary>
    public void RegisterAll()
    {
        foreach (var type in DynamicTypesManager.GetInterfacedTypes<IModelControl>())
            if (type.IsVisible && typeof(BaseModel).IsAssignableFrom(type))
                Register(type);
    }

    void Register(Type type)
    {
        if (!_registrations.Exists(known => known.Type == type))
            _registrations.Add((type, 0));
    }

    /// <summary>Makes the first models now, and the others when the game starts its engine.</summary>
    public void Initialize()
    {
        Prod.SetupGroup(LogGroup, AlertLevel.Notify, CheckLevel.Any, new Color(0, 0.5f, 0));
        for (var i = 0; i < _registrations.Count; i++)
            _registrations[i] = (_registrations[i].Type, GetPhase(_registrations[i].Type));
        _registrations.Sort(static (a, b) => a.Phase.CompareTo(b.Phase));
        _saveable.Clear();
        _all.Clear();
        CreatePhases((int)ModelPhase.Instant, 99);
        CoreHub.Events.OnGameEngineInitialize.AddListener(() =>
        {
            CreatePhases((int)ModelPhase.BeforeEngineStart, 199);
            return true;
        }, EventSubscribeFlags.SetOrderFirst);
        CoreHub.Events.OnGameEngineInitialize.AddListener(() =>
        {
            CreatePhases((int)ModelPhase.AfterEngineStart, int.MaxValue);
            StartAll();
            return true;
        }, EventSubscribeFlags.SetOrderLast);
    }

    /// <summary>
    /// The model of this class. Asking before it has been made is an error; use <see cref="TryGet"/> where that can happen.
    /// </summary>
    public T Get<T>() where T : BaseModel
    {
        if (TryGet<T>(out var model))
            return model;
        Prod.LogError($"GamePrefs: requested {typeof(T).FullName} before it was inited!");
        return null!;
    }

    public BaseModel? Find(Type type) => _all.GetValueOrDefault(type);

    public bool TryGet<T>([NotNullWhen(true)] out T? model) where T : BaseModel
    {
        model = _all.GetValueOrDefault(typeof(T)) as T;
        return model != null;
    }

    public static int GetPhase(Type type) =>
        (int)(type.GetCustomAttribute<ModelPhaseAttribute>()?.Phase ?? ModelPhase.BeforeEngineStart);

    public BaseModel Create(Type type)
    {
        var model = (BaseModel)Activator.CreateInstance(type, true)!;
        if (model is SaveableModel saveable)
        {
            saveable.Load();
            _saveable.Add(type, saveable);
        }
        _all.Add(type, model);
        model.Initialize();
        return model;
    }

    /// <summary>Lets the properties of a model tell it their changes from now on.</summary>
    public static void BindProperties(BaseModel model)
    {
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        foreach (var field in DynamicTypesManager.GetCachedFields(model.GetType(), any))
            if (field.GetValue(model) is IModelProperty property)
                property.AttachHost(model);
    }

    public void EnableSaving()
    {
        foreach (var model in _saveable.Values)
            model.CanSave = true;
    }

    public void SaveAll()
    {
        foreach (var model in _saveable.Values)
            model.Save();
    }

    public void BeforeGameRestart()
    {
        _isRestarting = true;
        TellAll(static model => model.OnBeforeGameRestart());
    }

    public void AfterGameRestart()
    {
        if (!_isRestarting)
            return;
        _isRestarting = false;
        TellAll(static model => model.OnAfterGameRestart());
    }

    public void BeginDataReplacement() => TellAll(static model =>
    {
        model.IsReplacingData = true;
        model.OnBeginReplaceData();
    });

    public void EndDataReplacement() => TellAll(static model =>
    {
        try
        {
            model.OnEndReplaceData();
        }
        finally
        {
            model.IsReplacingData = false;
        }
    });

    /// <summary>Tells all models something. The fault of one is logged, and the others hear it nevertheless.</summary>
    void TellAll(Action<BaseModel> tell)
    {
        foreach (var model in _all.Values)
            tell.TryCatchCall(model);
    }

    void CreatePhases(int first, int last)
    {
        foreach (var (type, phase) in _registrations)
            if (phase >= first && phase <= last)
                ((Action)(() => Create(type))).TryCatchCall();
    }

    void StartAll()
    {
        foreach (var model in _all.Values)
            BindProperties(model);
        foreach (var model in _saveable.Values)
        {
            ((Action)model.OnChanged).TryCatchCall();
            model.CanSave = true;
        }
        // All have what they need before the first one starts, for it may ask any other. One that lacks something never starts.
        List<BaseModel> ready = [];
        TellAll(model =>
        {
            Needs.Fill(model);
            ready.Add(model);
        });
        foreach (var model in ready)
            ((Action)model.OnStart).TryCatchCall();
    }
}
