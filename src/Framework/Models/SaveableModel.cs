using Engine;
using Newtonsoft.Json;
using Varnholt.Tools;
using JsonIgnoreAttribute = Newtonsoft.Json.JsonIgnoreAttribute;

namespace SVCore;

/// <summary>
/// A small model that keeps itself in the player's preferences, as one JSON text. What is not stored there keeps the value that
/// the constructor gave it.
/// </summary>
public abstract class SaveableModel : BaseModel
{
    /// <summary>Off until all models exist, so that half-made ones never reach the disk.</summary>
    [JsonIgnore] public bool CanSave { get; set; }

    /// <summary>Something changed since the last save.</summary>
    [JsonIgnore] public bool IsDirty { get; set; }

    /// <summary>The model's name in the preferences. It stays for good, whatever the class is called, and so do the names of stored fields.</summary>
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

    /// <summary>Never fails: what cannot be written is logged and tried again with the next save.</summary>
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
        base.OnChanged();
    }

    /// <summary>Back to the values of a new model, on the disk too.</summary>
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
