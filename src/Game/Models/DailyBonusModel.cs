using Engine;
using Game.Config;
using SVCore;

namespace Game.Models;

/// <summary>When the present of the day can be taken again.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class DailyBonusModel : BaseModel
{
    const string Key = "dailyBonus";

    DeadlineTimersData _deadlines = null!;

    /// <summary>0 when it is there.</summary>
    public int SecondsLeft => _deadlines.SecondsLeft(Key);

    public IReadOnlyReactiveValue<DateTime> ObserveDeadline() => _deadlines.ObserveDeadline(Key);

    public void StartCooldown(double seconds) => _deadlines.SetFromNow(Key, TimeSpan.FromSeconds(seconds));

    protected override void Initialize()
    {
        _deadlines = CoreHub.ContextManager.Get<StorageContext>().Get<DeadlineTimersData>();
        // One that lies further ahead was set by a clock that was wrong.
        var longest = CoreHub.ContextManager.Get<DatabasesContext>().DailyBonusConfig.CooldownInSeconds;
        if (SecondsLeft > longest)
            StartCooldown(longest);
    }
}
