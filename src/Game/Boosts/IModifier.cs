namespace Game.Boosts;

/// <summary>Changes a number of a level for as long as it is registered.</summary>
public interface IModifier
{
    ModifierOperation Operation { get; }

    double Apply(double value);

    /// <summary>Modifiers with a lower priority act first.</summary>
    int Priority { get; }
}
