using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;

namespace Game.World;

/// <summary>Lets an administrator who is only scenery take part in what happens in the restaurant.</summary>
public sealed class DecorAdminAnimator : Behaviour
{
    const double RandomPeriod = 0.1;
    const int Calm = 0, Won = 1, Lost = 2;

    static readonly int _random1 = Animator.Hash("Random1"), _random2 = Animator.Hash("Random2"), _overrideState = Animator.Hash("Override State");

    public Animator Animator = null!;

    /// <summary>The figure that the animator moves.</summary>
    public FigureRenderer Skeleton = null!;

    readonly FigureSkin _runtimeSkin = new("Runtime Skin");
    readonly CompositeDisposable _disposables = [];
    double _nextRandom;

    protected override void OnStart()
    {
        Skeleton.Figure!.Skin = _runtimeSkin;
        _disposables.Add(StaffOutfit.Follow(AgentType.Admin, Dress));
        if (GameEvents.Running is not { } events)
            return;
        foreach (var subscription in (ReadOnlySpan<IDisposable>)[
            events.OnClientServiceCompleted.AddListener(() => Animator.SetTriggerDeferred("Receive Payment")),
            events.OnTableSelected.AddListener(_ => { Animator.SetTriggerDeferred("Give Table"); }),
            events.OnPreLevelCompleted.AddListener(end => ShowEnd(end.IsSuccess)),
            events.OnLevelCompleted.AddListener(result =>
            {
                if (!result.Reason.IsUserQuit())
                    ShowEnd(result.IsCompleted);
            }),
            events.OnSessionStart.AddListener(CalmDown),
            events.OnSecondChanceOffer.AddListener(CalmDown)])
            _disposables.Add(subscription);
    }

    void Dress(OutfitModel outfits) => StaffOutfit.Dress(_runtimeSkin, Skeleton.Data!, outfits, AgentType.Admin);

    void ShowEnd(bool isSuccess) => Animator.SetInteger(_overrideState, isSuccess ? Won : Lost);

    void CalmDown() => Animator.SetInteger(_overrideState, Calm);

    protected override void OnUpdate()
    {
        if (Time.Now < _nextRandom)
            return;
        _nextRandom = Time.Now + RandomPeriod;
        Animator.SetFloat(_random1, Engine.Random.Value);
        Animator.SetFloat(_random2, Engine.Random.Value);
    }

    protected override void OnDestroy() => _disposables.Dispose();
}
