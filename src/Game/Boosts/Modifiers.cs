namespace Game.Boosts;

public sealed class AdditiveModifier(double summand) : IModifier
{
    public ModifierOperation Operation => ModifierOperation.Addition;
    public int Priority => 0;

    public double Apply(double value) => value + summand;
}

public sealed class MultiplyModifier(double factor) : IModifier
{
    public ModifierOperation Operation => ModifierOperation.Multiplication;
    public int Priority => 10;

    public double Apply(double value) => value * factor;
}

/// <summary>Replaces the number, whatever other modifiers have made of it.</summary>
public sealed class OverrideModifier(double result) : IModifier
{
    public ModifierOperation Operation => ModifierOperation.Override;
    public int Priority => 20;

    public double Apply(double value) => result;
}
