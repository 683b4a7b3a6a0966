using Engine;
using Newtonsoft.Json;
using Varnholt.Tools;
using JsonIgnoreAttribute = Newtonsoft.Json.JsonIgnoreAttribute;

namespace SVCore;

/// <summary>
/// A small model that is stored in the player's preferences, as one JSON text. Members that were never stored keep the values that the
/// constructor gave them. Changes are saved by themselves a second after the last one, because a system that logs off ends the game untold.
/// </summary>
public abstract class SaveableModel : BaseModel
{
    const double QuietTime = 1;   // seconds; a slider changes its value at each step

    IDisposable? _waiting;

    /// <summary>True when saving is allowed. It is not until all models exist, so that half-made ones never reach the disk.</summary>
    [JsonIgnore] public bool CanSave { get; set; }

    /// <summary>True when the model has changed since the last save.</summary>
    [JsonIgnore] public bool IsDirty { get; set; }

    /// <summary>
    /// The model's name in the preferences. Neither this name nor those of stored fields may ever change, whatever the class is called.
    /// </summary>
    [JsonIgnore] public abstract string StorageKey { get; }

    public virtual void Load()
    {
        var couldSave = CanSave;
        CanSave = false;
        try
        {
            var text = Preferences.GetText(StorageKey);
            if (text != "")
                JsonConvert.PopulateObject(text, this);
        }
        catch (Exception error)
        {
            Prod.LogException(error);
        }
        CanSave = couldSave;
    }

    /// <summary>Stores the model. A failure is only logged, and the next save tries again.</summary>
    public virtual void Save()
    {
        IsDirty = false;
        if (!CanSave)
            return;
        try
        {
            Preferences.Set(StorageKey, JsonConvert.SerializeObject(this));
            Preferences.Save();
        }
        catch (Exception error)
        {
            CoreHub.Log(AlertLevel.Error, "System", $"Data loss: cant save {GetType().Name}");
            Prod.LogException(error);
        }
    }

    public void SaveIfDirty()
    {
        if (IsDirty)
            Save();
    }

    protected internal override void OnChanged()
    {
        IsDirty = true;
        _waiting?.Dispose();
        _waiting = FrameStreams.Timer(QuietTime, clock: GameTime.Unscaled).Subscribe(_ => SaveIfDirty());
        base.OnChanged();
    }

    /// <summary>Gives the model the values of a new one, on the disk too.</summary>
    protected internal override void OnReset()
    {
        var fresh = (SaveableModel)Activator.CreateInstance(GetType(), true)!;
        fresh.CanSave = true;
        fresh.Save();
        Load();
        Initialize();
        OnStart();
    }
}
