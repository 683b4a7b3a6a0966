using System.Linq;
using Engine;
using Game.Config;
using Game.Progression;

namespace Game.Events;

/// <summary>The season menu: what each step of it gives, and what it takes to get there.</summary>
public sealed class BattlepassConfig : Asset
{
    [Authored] List<int> _medalsPerLevelRetries = [];
    [Authored] RewardsDB _rewardsDB = null!;
    [Authored] Sprite? _goldenBox, _commonBox;
    [Authored] List<RewardEffectConfig> _premiumEffects = [];
    List<Level> _levels = [];

    /// <summary>One step.</summary>
    /// <param name="MedalsNeeded">Counted from the step before.</param>
    public sealed record Level(IReadOnlyList<RewardAmount> CommonRewards, IReadOnlyList<RewardAmount> PremiumRewards, int MedalsNeeded);

    /// <summary>What more medals buy after the last step.</summary>
    public RewardAmount[] FinalRewards { get; private set; } = [];

    public DateTime InitialSeasonsDate { get; private set; }

    /// <summary>When the season menu opens; none when the calendar does not know it.</summary>
    public CalendarEventConfig? EventInfo { get; private set; }

    /// <summary>Shown for several golden rewards at once.</summary>
    public Sprite? GoldenBoxIcon => _goldenBox;

    public Sprite? CommonBoxIcon => _commonBox;

    /// <summary>What lasts as long as the golden side is open.</summary>
    public IReadOnlyList<RewardEffectConfig> PremiumEffects => _premiumEffects;

    public int Count => _levels.Count;

    public IReadOnlyList<Level> Levels => _levels;

    public IReadOnlyList<int> MedalsPerAttempt => _medalsPerLevelRetries;

    /// <summary>What a level gives that was won at that try, counted from 1.</summary>
    public int GetMedalsForAttempt(int attempt) => _medalsPerLevelRetries[Math.Clamp(attempt - 1, 0, _medalsPerLevelRetries.Count - 1)];

    public void ApplyGameConfig(GameConfig config, CalendarEventsConfig calendar)
    {
        InitialSeasonsDate = calendar.InitialSeasonsDate;
        EventInfo = calendar.TryGetEvent(CalendarFeatureNames.Battlepass, out var entry) ? entry : null;
        if (config.BattlePassConfigPacket is not { } packet)
            return;
        _levels = [.. (packet.levels ?? []).Select(level => new Level(_rewardsDB.Resolve(level.common), _rewardsDB.Resolve(level.premium), level.events))];
        _medalsPerLevelRetries = [.. packet.medalsPerLevelRetries ?? []];
        FinalRewards = _rewardsDB.Resolve(packet.finalRewards);
    }
}
