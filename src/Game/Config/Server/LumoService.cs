namespace Game.Config;

/// <summary>The part of the server that belongs to this game alone.</summary>
static class LumoService
{
    public const string Name = "Lumo";
}
