using Engine;
using Game.Config;
using SVCore;

namespace Game.Models;

/// <summary>Knows when the player can take the daily present again.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class DailyBonusModel : BaseModel
{
    const string Key = "dailyBonus";

    [InjectMark] readonly DeadlineTimersData _deadlines = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;

    /// <summary>Seconds until the present can be taken; 0 when it is there.</summary>
    public int SecondsLeft => _deadlines.SecondsLeft(Key);

    public IReadOnlyReactiveValue<DateTime> ObserveDeadline() => _deadlines.ObserveDeadline(Key);

    public void StartCooldown(double seconds) => _deadlines.SetFromNow(Key, TimeSpan.FromSeconds(seconds));

    protected override void OnStart()
    {
        MendDeadline();
        CoreHub.TimeController.OnPerSecondUpdateEvent += MendDeadline;
    }

    /// <summary>Shortens a time that is longer than it can be, for the player may set his clock back at any moment.</summary>
    void MendDeadline()
    {
        var longest = _databases.DailyBonusConfig.CooldownInSeconds;
        if (SecondsLeft > longest)
            StartCooldown(longest);
    }
}
