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
        if (CoreHub.Core.IsAlive() && CoreHub.ContextManager != null)
            _warnTime = CoreHub.ContextManager.Get<DatabasesContext>().FormulasEvaluator.EvaluateOrDefault(FormulaId.DirtyTableWarnTime, _warnTime);
    }

    protected override float GetProgress(IReadOnlyTimer? timer) => timer is null or { IsExpired: true } or { IsDisposed: true } ? 0
        : (float)Math.Clamp(timer.Remaining / Math.Min(_warnTime, timer.Duration), 0, 1);
}
