using Engine;

namespace Game.Config;

/// <summary>An asset of the configuration with an id by which saves, tables and the server know it.</summary>
public abstract class IdentifiableScriptable : Asset
{
    [Authored] string _id = "";

    public new string Id => _id;

    public override string ToString() => $"{_id} ({GetType().Name})";

    /// <summary>Forgets what was gathered while the game ran. The asset is being unloaded.</summary>
    protected virtual void ClearRuntimeState() { }

    protected override void OnUnload()
    {
        ClearRuntimeState();
        base.OnUnload();
    }
}
