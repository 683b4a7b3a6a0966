using System.Threading;
using Binding;
using Binding.Base;
using Core.Bindings.Components;
using Engine;
using Game.Ui;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// Shows a speaker and what he says. A line pops up, the next line on the same side hops, and the last one goes at once. A line stands
/// beside what it speaks of and stays on the screen.
/// </summary>
public sealed class ShortCharacterSpeechView : BaseBindingBehaviourTarget
{
    const double SecondsUntilHiding = 0.1;
    const float SecondsToFindPlace = 0.2f;   // in which everything that the line speaks of is lit
    const float NarrowestText = 400, WidthStep = 20;

    [Authored] DialogSpeakers _speakers = null!;
    readonly BoolProperty _isVisible = new(), _tapToContinue = new();
    readonly SpriteProperty _portrait = new();
    readonly LocalizedStringProperty _message = new();
    readonly IntProperty _speaker = new(), _emotion = new();
    readonly TextAnimatorProperty _letters = new();
    readonly CommandProperty _showCommand = new(), _hideCommand = new(), _bounceCommand = new();
    Canvas? _selfCanvas;
    Transform? _target;
    Vector2? _place;   // found for the line, so that nothing is hidden of which it speaks
    double _shownAt;
    float _widest;
    string? _fitted;   // for which the bubble has the right width
    bool _isWorldTarget, _wasVisible, _isNewLine, _waitsForTap;

    /// <summary>True while the speaker has not said everything yet.</summary>
    public bool IsSpeaking => _letters.Value is { IsPlaying: true };

    public void Show(Transform? target, DialogPhrase phrase, PhraseOptions options)
    {
        _target = target;
        _isWorldTarget = options.HasFlag(PhraseOptions.WorldTarget);
        _waitsForTap = options.HasFlag(PhraseOptions.TapToContinueLabel);
        _tapToContinue.Value = false;
        _portrait.Value = _speakers.GetSpeaker(phrase.SpeakerId)?.GetPortrait(phrase.Emotion);
        _speaker.Value = phrase.SpeakerId;
        _emotion.Value = (int)phrase.Emotion;
        _message.Value = phrase.Message;
        _isVisible.Value = true;
        _isNewLine = true;
        _place = null;
        _shownAt = Time.UnscaledNow;
    }

    /// <summary>Shows the whole line at once.</summary>
    public void ShowRest() => _letters.Value?.Skip();

    /// <summary>Lets the line go, and waits until nothing of it is seen any more.</summary>
    public async Task HideAsync(CancellationToken token)
    {
        if (!_isVisible.Value)
            return;
        _isVisible.Value = false;
        await Wait.UnscaledSeconds(SecondsUntilHiding, token);
        await Wait.While(() => this.IsAlive() && Get<Animator>() is { IsActiveAndEnabled: true } animator && IsMoving(animator), token);
    }

    static bool IsMoving(Animator animator) =>
        animator.IsInTransition() || animator.GetCurrentState() is { Loops: false, Length: > 0, NormalizedTime: < 1 };

    protected override void OnWake()
    {
        _selfCanvas = GetInParents<Canvas>(includeInactive: true);
        _widest = (Transform as RectTransform)?.Rect.Width ?? 0;
    }

    /// <summary>
    /// Starts one animation for all that has happened in this frame: a line can go and the next one come at once. Nobody speaks before he
    /// can be seen.
    /// </summary>
    protected override void OnLateUpdate()
    {
        var isVisible = _isVisible.Value && (_wasVisible || Graphic.AreReady(SceneObject));
        if (isVisible != _wasVisible)
            (isVisible ? _showCommand : _hideCommand).Invoke();
        else if (_isNewLine && _wasVisible)
            _bounceCommand.Invoke();
        _tapToContinue.Value = _waitsForTap && !_isNewLine && !IsSpeaking;
        _wasVisible = isVisible;
        if (_letters.Value?.Get<Text>() is { } text && text.Content != _fitted)
            FitWidth(text);
        _isNewLine = false;
        if (_target.IsAlive() && _selfCanvas?.ViewCamera is { } camera)
            Follow(_target, camera);
    }

    protected override void OnDisable()
    {
        _isVisible.Value = false;
        _wasVisible = false;
        _isNewLine = false;
    }

    /// <summary>Makes the bubble as narrow as two rows of text allow, so that it hides little of the room.</summary>
    void FitWidth(Text text)
    {
        if (Transform is not RectTransform area)
            return;
        _fitted = text.Content;
        var frame = area.Rect.Width - text.Area.Rect.Width;
        var inOneRow = text.GetPreferredSize();
        var width = Math.Max(inOneRow.X / 2, NarrowestText);
        while (frame + width < _widest && text.GetPreferredSize(width).Y > 2 * inOneRow.Y)
            width += WidthStep;
        var needed = text.GetPreferredSize(Math.Min(width, _widest - frame)).X;
        area.SetWidth(frame + Math.Max(needed, NarrowestText));
    }

    void Follow(Transform target, Camera camera)
    {
        if (_isWorldTarget)
        {
            FollowInRoom(target, camera);
            return;
        }
        Transform.Position = target.Position with { Z = Transform.Position.Z };
        if (Transform is not RectTransform { Parent: RectTransform parent } area)
            return;
        var room = Vector2.Max((parent.Rect.Size - area.Rect.Size) / 2, default);
        var usual = Vector2.Clamp(area.AnchoredPosition, -room, room);
        if (_place == null || Time.UnscaledNow - _shownAt < SecondsToFindPlace)
            _place = SpeechPlace.Find(area, usual, room, camera);
        area.AnchoredPosition = Vector2.Clamp(_place.Value, -room, room);
    }

    void FollowInRoom(Transform target, Camera camera)
    {
        if (Camera.Main is { } main)
            Transform.Position = camera.ViewportToWorld(main.WorldToViewport(target.Position)) with { Z = Transform.Position.Z };
    }
}

public sealed class ShortCharacterSpeechProperty : Property<ShortCharacterSpeechView?>;

/// <summary>Tells the window which view shows its lines on one side.</summary>
public sealed class ShortCharacterSpeechBinding : TellingBinding<ShortCharacterSpeechProperty, ShortCharacterSpeechView>
{
    protected override ShortCharacterSpeechView? Told => Get<ShortCharacterSpeechView>();
}
