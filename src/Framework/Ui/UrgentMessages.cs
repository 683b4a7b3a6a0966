using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// Shows messages and questions that cannot wait. A message lies over everything, also over lessons and loading screens. It can always be
/// answered, and stays until it is, or until it is not true any more; meanwhile the level stands still. Messages are shown one after the
/// other, but questions first, because the game waits for their answers.
/// </summary>
[UpdateOrder(-110)]   // before the interface, which would use the same key
public sealed class UrgentMessages : Behaviour
{
    sealed record Message(string Title, string Text, string Answer, string? OtherAnswer)
    {
        public TaskCompletionSource<bool> Answered { get; } = new();
    }

    static readonly int _show = Animator.Hash("Show"), _hide = Animator.Hash("Hide");

    readonly List<Message> _messages = [];   // the first one is shown
    double _openSince;

    [Authored] SceneObject _window = null!;
    [Authored] Animator _animator = null!;
    [Authored] Text _title = null!, _text = null!, _answerLabel = null!, _otherAnswerLabel = null!;
    [Authored] Button _answer = null!, _otherAnswer = null!;
    [Authored] SceneObject _sign = null!;

    /// <summary>The one instance; null before the game has its windows.</summary>
    public static UrgentMessages? Instance { get; private set; }

    /// <summary>True while a message is open and gets all of the player's input.</summary>
    public static bool IsOpen => Instance.IsAlive() && Instance._window.ActiveSelf;

    /// <summary>Shows a small sign in the corner for as long as something is wrong.</summary>
    public void ShowSign(bool isShown) => _sign.SetActive(isShown);

    /// <param name="answer">The first answer, which has to be harmless, because Enter gives it too.</param>
    /// <param name="otherAnswer">The second answer of a question; null for a message.</param>
    /// <returns>True when the player has chosen the first answer.</returns>
    public Task<bool> AskAsync(string title, string text, string answer, string? otherAnswer = null)
    {
        var message = new Message(title, text, answer, otherAnswer);
        var place = otherAnswer == null ? _messages.Count : _messages.FindLastIndex(static other => other.OtherAnswer != null) + 1;
        _messages.Insert(place, message);
        if (place == 0)
            Show(message);
        return message.Answered.Task;
    }

    /// <summary>Closes a message that is not true any more, as if the player had confirmed it.</summary>
    /// <param name="message">What <see cref="AskAsync"/> has returned. Nothing happens when it is answered already.</param>
    public void TakeBack(Task<bool> message)
    {
        if (_messages.Find(other => other.Answered.Task == message) is { } untrue)
            Close(untrue, true);
    }

    protected override void OnWake()
    {
        Instance = this;
        _answer.Clicked.Add(() => Answer(true));
        _otherAnswer.Clicked.Add(() => Answer(false));
    }

    protected override void OnUpdate()
    {
        if (_messages.Count == 0)
        {
            if (IsOpen && !_animator.IsPlaying())
                _window.SetActive(false);
            return;
        }
        HoldGame();   // in every frame, because a menu that begins ends the pauses of all holders
        var isConfirmed = Input.WasConfirmed && !HasButtonKeys;
        var isClosed = Input.WasPressed(Key.Escape) && _messages[0].OtherAnswer == null;
        if (isConfirmed || isClosed)
            Answer(true);
    }

    /// <summary>True while a button of the message is selected and hears Enter by itself. It does not while the keys are locked.</summary>
    bool HasButtonKeys
    {
        get
        {
            if (EventSystem.AreKeysLocked || EventSystem.Current?.Selected is not { } selected)
                return false;
            return selected == _answer.SceneObject || selected == _otherAnswer.SceneObject;
        }
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
    }

    void Show(Message message)
    {
        _title.Content = message.Title;
        _text.Content = message.Text;
        _answerLabel.Content = message.Answer;
        _otherAnswerLabel.Content = message.OtherAnswer ?? "";
        _otherAnswer.SceneObject.SetActive(message.OtherAnswer != null);
        _openSince = Time.UnscaledNow;
        _window.SetActive(true);
        CanvasGroup.BrightenButtons(_window, PressRule.SecondsToSeeUnasked);
        _animator.Play(_show);
        _animator.Step(0);
        CoreHub.SoundController?.PlayUISound(UISoundType.WindowOpen);
    }

    void Answer(bool isFirst)
    {
        if (_messages.Count > 0 && Time.UnscaledNow - _openSince >= PressRule.SecondsToSeeUnasked)
            Close(_messages[0], isFirst);
    }

    void Close(Message message, bool isFirst)
    {
        var isShown = message == _messages[0];
        _messages.Remove(message);
        if (isShown && _messages.Count > 0)
            Show(_messages[0]);
        else if (isShown)
        {
            _animator.Play(_hide);
            CoreHub.SoundController?.PlayUISound(UISoundType.WindowClose);
            LetGameGoOn();
        }
        message.Answered.SetResult(isFirst);
    }

    void HoldGame()
    {
        CoreHub.PauseManager?.Pause(this, forceSingleRefCounter: true);
        CoreHub.Input?.LockInput(this);
    }

    void LetGameGoOn()
    {
        CoreHub.PauseManager?.Unpause(this);
        CoreHub.Input?.LockInput(null);
    }
}
