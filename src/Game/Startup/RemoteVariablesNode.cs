using Engine;
using SVCore;

namespace Game.Startup;

/// <summary>Offers the <see cref="IRemoteValues"/>. So far nobody changes them from afar.</summary>
public sealed class RemoteVariablesNode : TypedFacadeNode<IRemoteValues>, IRemoteValues
{
    public IReadOnlyReactiveValue<float> IngameCameraScale { get; } = new ReactiveValue<float>(1);

    public IReadOnlyReactiveValue<int> WishBubblesVariant { get; } = new ReactiveValue<int>(1);

    protected override void OnConstruct() => RegisterInParent(this);
}
