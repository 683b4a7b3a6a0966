using System.Collections;
using Engine;
using Game.Config;
using Game.Level;
using Game.World;
using SVCore;

namespace Game.Ui;

/// <param name="OnComplete">Says where the game goes on. Called once, when the film is over or skipped.</param>
public sealed record CutsceneStateData(CutsceneTypeEnum CutsceneType, Action? OnComplete) : IRestorableStateData;

/// <summary>
/// Shows a film, and nothing else: <c>SetStateData&lt;CutsceneState&gt;(new CutsceneStateData(…))</c> and a switch begin it.
/// </summary>
public sealed class CutsceneState : BaseRestorableState
{
    [InjectMark] readonly CutsceneContext _films = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [InjectMark] readonly RestaurantContext _restaurant = null!;

    const double Patience = 10;   // real seconds for a film that does not come

    public CutsceneStateData? Data => RawData as CutsceneStateData;

    /// <summary>Ends the film, for the player has seen enough.</summary>
    public void Skip()
    {
        if (_films.View is { } film)
            film.FireCompleteCallback();
    }

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<CutsceneContext>(ContextFlags.KeepAlive);
        Preload<UICutsceneSkipContext>();
    }

    /// <summary>Clears the restaurant, for the film brings a room of its own.</summary>
    protected override IEnumerator BeforeSceneLoad()
    {
        _session.StopSession();
        _restaurant.Clear();
        yield return base.BeforeSceneLoad();
    }

    protected override IEnumerator RestoreData()
    {
        yield return base.RestoreData();
        CoreHub.SoundController.PlayMusic(MusicType.Silence);
        var data = Data;
        var loading = _films.LoadAsync(data?.CutsceneType ?? CutsceneTypeEnum.None);
        yield return Task.WhenAny(loading, Wait.RealSeconds(Patience, GetOnDeactivateCancellationToken()));
        // Without a film the game goes on at once.
        if (_films.View is { } film && _films.Config?.CutsceneType == data?.CutsceneType)
            PlayWhenSeenAsync(film, data?.OnComplete).Forget();
        else
            GoOnAsync(data).Forget();
    }

    /// <summary>Begins the film as soon as it can be seen. The first film comes while the loading screen still covers it.</summary>
    async Task PlayWhenSeenAsync(CutsceneView film, Action? onComplete)
    {
        await Wait.While(static () => CoreHub.LoadingScreen.IsActive || CoreHub.States.IsBusy, GetOnDeactivateCancellationToken());
        try
        {
            film.PlayCutscene(onComplete);
        }
        catch (Exception error)
        {
            Log.Exception(error, this);
            film.FireCompleteCallback();
        }
    }

    async Task GoOnAsync(CutsceneStateData? data)
    {
        await Wait.While(static () => CoreHub.States.IsBusy, GetOnDeactivateCancellationToken());
        data?.OnComplete?.Invoke();
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        CoreHub.GameScheduler.AddBlocker(this);   // coins and windows wait for the menu
        App.FocusChanged += FollowFocus;
        FollowFocus(App.HasFocus);
        Activate<UICutsceneSkipContext>();
        Activate<UICutsceneFrame>();
    }

    protected override void OnDisableState()
    {
        App.FocusChanged -= FollowFocus;
        FollowFocus(hasFocus: true);
        Deactivate<UICutsceneSkipContext>();
        Deactivate<UICutsceneFrame>();
        CoreHub.GameScheduler.RemoveBlocker(this);
        base.OnDisableState();
    }

    /// <summary>A film waits while the player is in another program, for it plays only once.</summary>
    void FollowFocus(bool hasFocus)
    {
        if (hasFocus)
            CoreHub.PauseManager.Unpause(this);
        else
            CoreHub.PauseManager.Pause(this, forceSingleRefCounter: true);
    }

    protected override void CleanUpData()
    {
        _films.Clear();
        base.CleanUpData();
    }
}
