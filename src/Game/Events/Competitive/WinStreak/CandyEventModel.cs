using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using SVCore;

namespace Game.Events;

/// <summary>Levels won in a row bring sweets to the next level. Guests who get one wait longer.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class CandyEventModel : BaseModel
{
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly GameEvents _events = null!;
    [InjectMark] readonly PlayerSaveData _record = null!;

    public const int MaxStreak = 3;

    static readonly TableFormula _usualCandies = new([3, 5, 7]);

    public IReadOnlyReactiveValue<int> WinStreak => _record.WinStreak;

    /// <summary>The player knows what sweets are about.</summary>
    public ReactiveValue<bool> IntroShown => _record.CandyIntroShown;

    public bool IsUnlocked(LevelId level) => _databases.CalendarEventsConfig.IsUnlocked(CalendarFeatureNames.WinStreak, level);

    /// <summary>The sweets that the next level begins with.</summary>
    public int GetCandies()
    {
        if (WinStreak.Value < 1)
            return 0;
        var place = WinStreak.Value - 1;
        var candies = _databases.FormulasEvaluator.EvaluateOrDefault(FormulaId.Candies, place, _usualCandies.Evaluate(place));
        return Numbers.ToCount(Math.Round(candies, MidpointRounding.ToEven));
    }

    /// <summary>Gives the player a streak of at least one level, so that the very next level has sweets.</summary>
    public void Begin() => _record.WinStreak.Value = Math.Max(1, WinStreak.Value);

    protected override void OnStart() => _events.OnLevelCompleted.AddListener(Count);

    void Count(LevelResultState.LevelResult result) =>
        _record.WinStreak.Value = result.IsCompleted && IsUnlocked(result.Level) ? Math.Min(WinStreak.Value + 1, MaxStreak) : 0;
}
