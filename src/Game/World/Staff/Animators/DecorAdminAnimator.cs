using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;

namespace Game.World;

/// <summary>Moves an administrator who is only scenery, so that she takes part in what happens in the restaurant.</summary>
public sealed class DecorAdminAnimator : Behaviour
{
    const double RandomPeriod = 0.1;   // seconds after which her animator gets new random numbers

    // What the animator's "Override State" means.
    const int Calm = 0;
    const int Won = 1;
    const int Lost = 2;

    static readonly int _random1 = Animator.Hash("Random1");
    static readonly int _random2 = Animator.Hash("Random2");
    static readonly int _overrideState = Animator.Hash("Override State");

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
        if (GameEvents.Running is { } events)
            Follow(events);
    }

    void Follow(GameEvents events)
    {
        _disposables.Add(events.OnClientServiceCompleted.AddListener(() => Animator.SetTriggerDeferred("Receive Payment")));
        _disposables.Add(events.OnTableSelected.AddListener(_ => Animator.SetTriggerDeferred("Give Table")));
        _disposables.Add(events.OnPreLevelCompleted.AddListener(end => ShowEnd(end.IsSuccess)));
        _disposables.Add(events.OnLevelCompleted.AddListener(result =>
        {
            if (!result.Reason.IsUserQuit())
                ShowEnd(result.IsCompleted);
        }));
        _disposables.Add(events.OnSessionStart.AddListener(CalmDown));
        _disposables.Add(events.OnSecondChanceOffer.AddListener(CalmDown));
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
