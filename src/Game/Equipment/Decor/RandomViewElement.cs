using Engine;

namespace Game.Equipment;

/// <summary>A part of a view that differs from copy to copy. The same seed gives the same look.</summary>
public abstract class RandomViewElement : Component
{
    /// <summary>Parts with different offsets do not all choose alike.</summary>
    public int SeedOffset;

    public void Randomize(int seed) => Apply(seed + SeedOffset);

    protected abstract void Apply(int seed);

    /// <summary>Chooses one of several things; nothing where there is nothing to choose.</summary>
    protected static T? Pick<T>(T[] choices, int seed) => choices.Length == 0 ? default : choices[(uint)seed % choices.Length];
}
