using Newtonsoft.Json;

namespace SVCore;

/// <summary>What developers' windows do to any model.</summary>
public interface IModelControl
{
    void Reset();

    void Refresh();
}

/// <summary>
/// A piece of what the application knows for as long as it runs: made once, found by its class, and told when the game
/// restarts. Its state stands in fields of <see cref="GameModels.Property{T}"/>, which report their changes to it.
/// </summary>
public abstract class BaseModel : IModelControl
{
    /// <summary>Raised after every change of the model's properties.</summary>
    [JsonIgnore] public readonly NamedEvent ChangeEvent = new("Prefs");

    /// <summary>A property is reporting; what else changes because of it is not reported again.</summary>
    internal bool IsInChange { get; set; }

    /// <summary>Everything that is stored is being replaced, for example by a save from another device.</summary>
    [JsonIgnore] public bool IsReplacingData { get; internal set; }

    void IModelControl.Reset() => OnReset();

    void IModelControl.Refresh() => OnRefresh();

    protected internal virtual void OnAfterGameRestart() { }

    protected internal virtual void OnChanged() => ChangeEvent.Invoke();

    protected internal virtual void OnRefresh() { }

    protected internal virtual void OnReset() { }

    protected internal virtual void OnEndReplaceData() { }

    /// <summary>All models exist and have what they need. Those before this one have started.</summary>
    protected internal virtual void OnStart() { }

    /// <summary>The model itself exists, and has its stored values if it has any.</summary>
    protected internal virtual void Initialize() { }

    protected internal virtual void OnBeforeGameRestart() { }

    protected internal virtual void OnBeginReplaceData() { }
}
