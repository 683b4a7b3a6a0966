using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Game.Level;
using Game.World;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// Vera, Leo and the narrator speak to the player, one line after the other. While one is shown it can hold the level still. It never keeps
/// a finger from what it speaks of.
/// </summary>
public sealed class UICharacterSpeechContext : BaseUIContext
{
    public readonly ShortCharacterSpeechProperty LeftSpeech = new(), RightSpeech = new();

    /// <summary>What the present line holds: the level, and its own light.</summary>
    readonly SerialDisposable _held = new();

    CancellationTokenSource _hideCancellation = new();
    CancellationToken _showCancellation;
    Action? _onHide;

    /// <summary>The line stays until <see cref="Close"/>, until the next one, or until the token is cancelled.</summary>
    /// <param name="target">Where it stands; without one the line knows its place.</param>
    /// <param name="onHide">Called once when the line has gone, also when it never came.</param>
    public void ShowShort(Transform? target, DialogPhrase phrase, PhraseOptions options, CancellationToken token, Action? onHide = null)
    {
        TellHidden();
        if (phrase.Message.IsEmpty || token.IsCancellationRequested)
        {
            onHide?.Invoke();
            Close();   // whoever was to speak may have opened the window already
            return;
        }
        (_onHide, _showCancellation) = (onHide, token);
        CoreHub.ContextManager.Flush();
        if (HideAnimationInProgress || !IsActive(considerFlagToActivation: true))
        {
            Activate<UICharacterSpeechContext>();
            CoreHub.ContextManager.Flush();   // its views are there only then
        }
        if (GetContext<GameSessionContext>() is { IsInitialized: true } session)
            session.Events.OnCharacterDialog.Invoke();
        _hideCancellation.Cancel();
        _hideCancellation = new();
        (phrase.Layout == DialogPhrase.LayoutEnum.Right ? RightSpeech : LeftSpeech).Value?.Show(target ?? ScreenAnchorMap.GetAnchor(phrase.ScreenPoint), phrase, options);
        _held.Disposable = null;
        _held.Disposable = Hold(options);
    }

    /// <summary>Lets somebody who is still speaking say the rest at once.</summary>
    /// <returns>False when everything was said already.</returns>
    public bool ShowRest()
    {
        var isSpeaking = false;
        foreach (var speech in (ReadOnlySpan<ShortCharacterSpeechProperty>)[LeftSpeech, RightSpeech])
            if (speech.Value is { IsSpeaking: true } view)
            {
                view.ShowRest();
                isSpeaking = true;
            }
        return isSpeaking;
    }

    /// <summary>Begins to go; the level goes on at once.</summary>
    public void Close() => CloseAsync(_hideCancellation.Token).Forget();

    IDisposable Hold(PhraseOptions options)
    {
        var held = new CompositeDisposable();
        if (!options.HasFlag(PhraseOptions.NoHighlight))
            held.Add(Highlighter.Hold(SceneObject));
        if (!options.HasFlag(PhraseOptions.PauseGame))
            return held;
        CoreHub.TimeTools.PauseModel(true);
        CoreHub.SoundController.SetPreset(SoundPreset.FullscreenEffect);
        held.Add(Disposable.Create(static () =>
        {
            CoreHub.TimeTools.PauseModel(false);
            CoreHub.SoundController.SetPreset(SoundPreset.Normal);
        }));
        return held;
    }

    /// <summary>A new line that comes meanwhile keeps the window.</summary>
    async Task CloseAsync(CancellationToken token)
    {
        _held.Disposable = null;
        await Task.WhenAll(HideAsync(LeftSpeech), HideAsync(RightSpeech));
        if (!token.IsCancellationRequested && this.IsAlive())
            Deactivate<UICharacterSpeechContext>();

        Task HideAsync(ShortCharacterSpeechProperty speech) => speech.Value is { } view ? view.HideAsync(token) : Task.CompletedTask;
    }

    void TellHidden()
    {
        var hidden = _onHide;
        _onHide = null;
        hidden?.Invoke();
    }

    /// <summary>Lines follow each other fast: the window is not made anew for each.</summary>
    protected override void OnWake()
    {
        base.OnWake();
        Flags |= ContextFlags.KeepAlive;
    }

    protected override void OnUpdate()
    {
        if (!_showCancellation.IsCancellationRequested)
            return;
        _showCancellation = default;
        Close();
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        _held.Disposable = null;
        TellHidden();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _held.Dispose();
        TellHidden();
    }
}
