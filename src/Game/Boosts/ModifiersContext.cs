using System.Linq;
using System.Reactive;
using Engine.Streams;
using Game.Config;
using SVCore;
using Varnholt.Tools.EnumExtensions;

namespace Game.Boosts;

/// <summary>
/// Where boosts change the numbers of a level: how fast staff walk and machines work, what guests pay and how long they wait.
/// Code that needs such a number passes it through here.
/// </summary>
public sealed class ModifiersContext : BaseDataContext
{
    readonly ModifierStack[] _processors = [.. EnumTools<ModifierKind>.Values.Select(static _ => new ModifierStack())];

    /// <summary>Seconds that a guest with a candy waits longer.</summary>
    public double CandyBonusTime { get; set; }

    protected override void OnActivate()
    {
        base.OnActivate();
        CandyBonusTime = GetContext<DatabasesContext>().FormulasEvaluator.EvaluateOrDefault(FormulaId.CandyPatienceBonusTime, 0);
    }

    public bool HasModifiers(ModifierKind type) => !_processors[(int)type].IsEmpty;

    public bool Add(IModifier modifier, ModifierKind type) => _processors[(int)type].Add(modifier);

    public bool Remove(IModifier modifier, ModifierKind type) => _processors[(int)type].Remove(modifier);

    public int Apply(int value, ModifierKind type) => _processors[(int)type].Apply(value);

    public float Apply(float value, ModifierKind type) => _processors[(int)type].Apply(value);

    public double Apply(double value, ModifierKind type) => _processors[(int)type].Apply(value);

    public int Apply(int value, ModifierKind type, out bool hasModifiers)
    {
        hasModifiers = HasModifiers(type);
        return Apply(value, type);
    }

    public float Apply(float value, ModifierKind type, out bool hasModifiers)
    {
        hasModifiers = HasModifiers(type);
        return Apply(value, type);
    }

    public double Apply(double value, ModifierKind type, out bool hasModifiers)
    {
        hasModifiers = HasModifiers(type);
        return Apply(value, type);
    }

    /// <summary>
    /// Removes all modifiers without telling anybody: a number that somebody observes stays as it is until the next change.
    /// </summary>
    public void Reset()
    {
        foreach (var processor in _processors)
            processor.Clear();
    }

    public IObservable<Unit> ObserveModifiersChanged(ModifierKind type) => _processors[(int)type];

    // These tell the modified number at once, and again whenever a modifier changes.

    public IObservable<int> ObserveModifiedParameter(int value, ModifierKind type) => ObserveModifiedParameter(() => value, type);

    public IObservable<float> ObserveModifiedParameter(float value, ModifierKind type) => ObserveModifiedParameter(() => value, type);

    public IObservable<double> ObserveModifiedParameter(double value, ModifierKind type) => ObserveModifiedParameter(() => value, type);

    public IObservable<int> ObserveModifiedParameter(Func<int> getValue, ModifierKind type) =>
        ObserveModifiersChanged(type).Select(_ => Apply(getValue(), type));

    public IObservable<float> ObserveModifiedParameter(Func<float> getValue, ModifierKind type) =>
        ObserveModifiersChanged(type).Select(_ => Apply(getValue(), type));

    public IObservable<double> ObserveModifiedParameter(Func<double> getValue, ModifierKind type) =>
        ObserveModifiersChanged(type).Select(_ => Apply(getValue(), type));
}
