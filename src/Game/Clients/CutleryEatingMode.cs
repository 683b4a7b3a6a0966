using Game.Config;

namespace Game.Clients;

/// <summary>Whether something lies ready at the table for what is eaten.</summary>
public static class CutleryEatingMode
{
    public static bool UsesCutlery(this EatingMode mode) => mode is EatingMode.KnifeAndFork or EatingMode.Sticks;
}
