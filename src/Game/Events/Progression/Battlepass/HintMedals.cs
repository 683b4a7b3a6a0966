using System.Linq;
using Binding;
using Engine;
using Game.Config;
using SVCore;

namespace Game.Events;

/// <summary>Says how many medals a won level gives at the first try, at the second, and so on.</summary>
public sealed class HintMedals : BaseBindingBehaviourTarget
{
    readonly ListProperty<MedalInfoElement> _tries = new();

    public sealed class MedalInfoElement : BaseListElementData
    {
        readonly IntProperty _try = new();
        readonly TransformProperty _medal = new();
        readonly int _medals;

        public MedalInfoElement() { }

        public MedalInfoElement(int attempt, int medals)
        {
            _try.Value = attempt;
            _medals = medals;
        }

        /// <summary>Shows all medals of this try. The view brings the first one.</summary>
        public void CopyMedals()
        {
            if (_medal.Value is not { } medal)
                return;
            for (var i = 1; i < _medals; i++)
                medal.SceneObject.Copy(medal.Parent);
        }
    }

    protected override void OnWake()
    {
        base.OnWake();
        if (!CoreHub.IsGameRunning)
            return;
        var medalsPerTry = CoreHub.ContextManager.Get<DatabasesContext>().BattlepassConfig.MedalsPerAttempt;
        _tries.Value = medalsPerTry.Select(static (medals, i) => new MedalInfoElement(i + 1, medals));
    }

    protected override void OnStart()
    {
        foreach (var attempt in _tries)
            attempt.CopyMedals();
    }
}
