namespace Players;

/// <summary>What somebody uses who would else lose a level.</summary>
[Flags]
enum Help
{
    None = 0,
    SecondChance = 1,

    /// <summary>Takes along a boost that works from the beginning on.</summary>
    Boost = 2,
}
