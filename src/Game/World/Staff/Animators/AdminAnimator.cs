using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Level;

namespace Game.World;

/// <summary>Moves the figure of the administrator: she does what she is told, and notices what happens to guests.</summary>
public sealed class AdminAnimator : ServentaAgentAnimator
{
    const double RandomPeriod = 0.2;   // seconds after which her animator gets new random numbers

    static readonly int _random1 = Animator.Hash("Random1");
    static readonly int _random2 = Animator.Hash("Random2");

    double _nextRandom;

    protected override AgentType Character => AgentType.Admin;

    protected override void Bind(AgentViewModel model, CompositeDisposable binding)
    {
        base.Bind(model, binding);
        if (GameEvents.Running is not { } events)
            return;
        binding.Add(events.OnClientServiceCompleted.AddListener(() => Animator.SetTriggerDeferred("ReceivePayment")));
        binding.Add(events.OnTableSelected.AddListener(_ => Animator.SetTriggerDeferred("GiveTable")));
        binding.Add(events.OnClientWishCompleted.AddListener(done =>
        {
            if (done.Wish.Result is { ServiceInfo.TimedOut: true })
                Animator.SetTriggerDeferred("LoseGuest");
        }));
    }

    protected override string? TriggerFor(IAgentSignal signal) => signal is NoTablesSignal ? "NoTablesEvent" : null;

    protected override void OnUpdate()
    {
        if (Time.Now < _nextRandom)
            return;
        _nextRandom = Time.Now + RandomPeriod;
        Animator.SetFloat(_random1, Engine.Random.Value);
        Animator.SetFloat(_random2, Engine.Random.Value);
    }
}
