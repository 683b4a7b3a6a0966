using Engine;

namespace Game.Config;

/// <summary>An asset of the configuration that saves, tables and the server know by a text.</summary>
public abstract class IdentifiableScriptable : Asset
{
    [Authored] string _id = "";

    public new string Id => _id;

    public override string ToString() => $"{_id} ({GetType().Name})";

    /// <summary>What was gathered while the game ran goes with the asset.</summary>
    protected virtual void ClearRuntimeState() { }

    protected override void OnUnload()
    {
        ClearRuntimeState();
        base.OnUnload();
    }
}
