using Newtonsoft.Json;

namespace SVCore;

/// <summary>Lets windows for developers control any model.</summary>
public interface IModelControl
{
    void Reset();

    void Refresh();
}

/// <summary>
/// Something that the application knows for as long as it runs. A model is made once, found by its class, and told when the game restarts.
/// Its state are fields of the type <see cref="GameModels.Property{T}"/>, which tell it their changes.
/// </summary>
public abstract class BaseModel : IModelControl
{
    /// <summary>Raised after every change of the model's properties.</summary>
    [JsonIgnore] public readonly NamedEvent ChangeEvent = new("Prefs");

    /// <summary>True while a property is telling its change. Other changes that follow from it are not told again.</summary>
    internal bool IsInChange { get; set; }

    /// <summary>True while all stored data is being replaced, for example by a save from another device.</summary>
    [JsonIgnore] public bool IsReplacingData { get; internal set; }

    void IModelControl.Reset() => OnReset();

    void IModelControl.Refresh() => OnRefresh();

    protected internal virtual void OnAfterGameRestart() { }

    protected internal virtual void OnChanged() => ChangeEvent.Invoke();

    protected internal virtual void OnRefresh() { }

    protected internal virtual void OnReset() { }

    protected internal virtual void OnEndReplaceData() { }

    /// <summary>Called when all models exist and have what they need. Those before this one have started.</summary>
    protected internal virtual void OnStart() { }

    /// <summary>Called when the model has been made and has its stored values.</summary>
    protected internal virtual void Initialize() { }

    protected internal virtual void OnBeforeGameRestart() { }

    protected internal virtual void OnBeginReplaceData() { }
}
