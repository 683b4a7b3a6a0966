using Game.Config;

namespace Game.Clients;

/// <summary>Knows which ways of eating need cutlery on the table.</summary>
public static class CutleryEatingMode
{
    public static bool UsesCutlery(this EatingMode mode) => mode is EatingMode.KnifeAndFork or EatingMode.Sticks;
}
