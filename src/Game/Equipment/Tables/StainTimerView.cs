using Engine;
using Game.Clients;
using Game.Config;
using SVCore;

namespace Game.Equipment;

/// <summary>Warns that flies are about to come to a dirty table. Before that there is no hurry, and nothing to see.</summary>
public sealed class StainTimerView : TimerView
{
    double _warnTime = double.MaxValue;   // seconds

    protected override void Initialize()
    {
        if (!CoreHub.IsGameRunning)
            return;
        var formulas = CoreHub.ContextManager.Get<DatabasesContext>().FormulasEvaluator;
        _warnTime = formulas.EvaluateOrDefault(FormulaId.DirtyTableWarnTime, _warnTime);
    }

    protected override float GetProgress(IReadOnlyTimer? timer)
    {
        if (timer is null or { IsExpired: true } or { IsDisposed: true })
            return 0;
        return (float)Math.Clamp(timer.Remaining / Math.Min(_warnTime, timer.Duration), 0, 1);
    }
}
