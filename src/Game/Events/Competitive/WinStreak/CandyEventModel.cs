using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Startup;
using SVCore;

namespace Game.Events;

/// <summary>Levels won in a row bring sweets to the next one. Guests who get one wait longer.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class CandyEventModel : BaseModel
{
    public const int MaxStreak = 3;

    static readonly TableFormula _usualCandies = new([3, 5, 7]);

    PlayerSaveData _record = null!;

    public IReadOnlyReactiveValue<int> WinStreak => _record.WinStreak;

    /// <summary>The player has seen what it is about.</summary>
    public ReactiveValue<bool> IntroShown => _record.CandyIntroShown;

    public bool IsUnlocked(LevelId level) => CoreHub.ContextManager.Get<DatabasesContext>().CalendarEventsConfig.IsUnlocked(CalendarFeatureNames.WinStreak, level);

    /// <summary>For the next level.</summary>
    public int GetCandies()
    {
        if (WinStreak.Value < 1)
            return 0;
        var place = WinStreak.Value - 1;
        var formulas = CoreHub.ContextManager.Get<DatabasesContext>().FormulasEvaluator;
        return Numbers.ToCount(Math.Round(formulas.EvaluateOrDefault(FormulaId.Candies, place, _usualCandies.Evaluate(place)), MidpointRounding.ToEven));
    }

    /// <summary>The very next level has sweets already, whatever came before. Who has won more keeps it.</summary>
    public void Begin() => _record.WinStreak.Value = Math.Max(1, WinStreak.Value);

    protected override void OnStart()
    {
        _record = CoreHub.ContextManager.Get<StorageContext>().Get<PlayerSaveData>();
        StartState.Running!.Events.OnLevelCompleted.AddListener(Count);
    }

    void Count(LevelResultState.LevelResult result) =>
        _record.WinStreak.Value = result.IsCompleted && IsUnlocked(result.Level) ? Math.Min(WinStreak.Value + 1, MaxStreak) : 0;
}
