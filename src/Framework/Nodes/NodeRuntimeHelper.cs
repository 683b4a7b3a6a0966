using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>Tells the frames of the engine to the services, which are no scene objects.</summary>
[UpdateOrder(-200)]
public sealed class NodeRuntimeHelper : BehaviourSingleton<NodeRuntimeHelper>, IKeepAliveBehaviourSingleton
{
    public event Action? Updated;
    public event Action? FixedUpdated;

    /// <summary>Raised after all updates, for things that developers draw over the picture.</summary>
    public event Action? OnGui;

    protected override void OnUpdate() => Updated.CallEach();

    protected override void OnFixedUpdate() => FixedUpdated.CallEach();

    protected override void OnLateUpdate() => OnGui.CallEach();
}
