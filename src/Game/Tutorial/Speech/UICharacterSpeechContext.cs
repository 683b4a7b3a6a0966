using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Game.Level;
using Game.World;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// Vera, Leo and the narrator speak to the player, one line after the other. A line can hold the level still while it is shown. It never
/// keeps the player from tapping what it speaks of.
/// </summary>
public sealed class UICharacterSpeechContext : BaseUIContext
{
    [InjectMark] readonly GameEvents _events = null!;

    public readonly ShortCharacterSpeechProperty LeftSpeech = new(), RightSpeech = new();

    /// <summary>What the present line holds: the level, and its own light.</summary>
    readonly SerialDisposable _held = new();

    CancellationTokenSource _hideCancellation = new();
    CancellationToken _showCancellation;
    Action? _onHide;

    /// <summary>Shows a line until <see cref="Close"/>, until the next line, or until the token is cancelled.</summary>
    /// <param name="target">The thing beside which the line stands. Without one, the line itself says where.</param>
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
        _onHide = onHide;
        _showCancellation = token;
        CoreHub.ContextManager.Flush();
        if (HideAnimationInProgress || !IsActive(considerFlagToActivation: true))
        {
            Activate<UICharacterSpeechContext>();
            CoreHub.ContextManager.Flush();   // its views are there only then
        }
        _events.OnCharacterDialog.Invoke();
        _hideCancellation.Cancel();
        _hideCancellation = new();
        var side = phrase.Layout == DialogPhrase.LayoutEnum.Right ? RightSpeech : LeftSpeech;
        side.Value?.Show(target ?? ScreenAnchorMap.GetAnchor(phrase.ScreenPoint), phrase, options);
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

    /// <summary>Lets the present line go. The level goes on at once.</summary>
    public void Close() => CloseAsync(_hideCancellation.Token).Forget();

    /// <summary>Takes what the options ask for: the light around the speaker, and a level that stands still.</summary>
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

    /// <summary>Closes the window when its line has gone, unless a new line has come by then.</summary>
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

    /// <summary>Keeps the window while it is closed, for lines follow each other fast.</summary>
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
