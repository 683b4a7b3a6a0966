using Game.Level;

namespace DevTools;

/// <summary>Ends a level at once, and helps whoever tries one out.</summary>
public sealed class UILevelDebugContext : BaseDebugUIContext
{
    GameSessionContext _session = null!;

    protected override void OnActivate()
    {
        base.OnActivate();
        ResolveDependencies();
    }

    void ResolveDependencies() => _session = GetContext<GameSessionContext>();

    public void Win() => _session.FinishLevel("UIDebug", LevelEndReason.DebugAction);

    /// <summary>Ends the level as if the last guest had gone. A player who has reached the goal by then wins.</summary>
    public void Lose() => _session.FinishLevel("UIDebug", LevelEndReason.RunOutClients);

    public void CallGuest() => _session.ForceSpawnClient();

    public void AddTime() => _session.Session?.AddBonusTime(30);

    public void AddBoosts() => Cheats.AddBoosts(3);
}
