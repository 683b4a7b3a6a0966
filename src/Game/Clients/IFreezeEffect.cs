using Engine;

namespace Game.Clients;

/// <summary>How frozen a guest is, from 0 to 1. Tells the present strength at once, then every change.</summary>
public interface IFreezeEffect : IReadOnlyReactiveValue<float>;
