using Engine;

namespace Game.Clients;

/// <summary>Says how frozen a guest is, from 0 to 1: the present strength at once, then every change.</summary>
public interface IFreezeEffect : IReadOnlyReactiveValue<float>;
