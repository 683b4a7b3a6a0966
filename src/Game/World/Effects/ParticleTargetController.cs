using Engine;
using Game.Models;

namespace Game.World;

/// <summary>Knows all counters of currencies on the screen.</summary>
public static class ParticleTargetController
{
    static readonly Dictionary<CurrencyTypeEnum, CompositeParticleTarget> _targetsByType = [];

    static ParticleTargetController() => GameLoop.OnReset(_targetsByType.Clear);

    public static void RegisterTarget(ParticleTargetDescriptor counter)
    {
        if (counter.Component == null)
            return;
        if (!_targetsByType.TryGetValue(counter.Type, out var all))
        {
            all = new();
            _targetsByType.Add(counter.Type, all);
        }
        all.Register(counter.Component);
    }

    public static void DeregisterTarget(ParticleTargetDescriptor counter)
    {
        if (counter.Component != null && _targetsByType.TryGetValue(counter.Type, out var all))
            all.Deregister(counter.Component);
    }

    /// <summary>
    /// All counters of a currency as one. A currency that never had a counter goes to the one for everything, if there is one.
    /// </summary>
    public static ParticleTargetDescriptor GetTarget(CurrencyTypeEnum type)
    {
        var hasCounter = _targetsByType.TryGetValue(type, out var all) || _targetsByType.TryGetValue(0, out all);
        return hasCounter ? new(type, all) : ParticleTargetDescriptor.Empty;
    }
}
