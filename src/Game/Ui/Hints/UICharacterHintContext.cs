using Engine;
using Game.World;
using SVCore;

namespace Game.Ui;

/// <summary>
/// Somebody of the staff stands beside a window and gives the advice of the <see cref="CharacterHintContext"/>. In every language, lines
/// with an exclamation mark are Leo's and all others are Vera's.
/// </summary>
public sealed class UICharacterHintContext : BaseUIContext
{
    [InjectMark] readonly CharacterHintContext _advice = null!;
    [Authored] AssetReference<SceneObject> _characterReference, _waiterReference;
    [Authored] Transform _characterParent = null!;

    readonly LocalizedStringProperty _line = new();
    AgentUIAnimator? _administrator, _waiter;

    protected override void OnWake()
    {
        base.OnWake();
        Flags |= ContextFlags.KeepAlive;   // it shows itself
        if (CoreHub.IsGameRunning)
            FollowAdvice();
        LoadCharactersAsync().Forget();
    }

    void FollowAdvice()
    {
        CharacterHintContext.Hint? shown = null;
        OnDestroyDisposables.Add(_advice.CurrHint.Subscribe(hint =>
        {
            if (hint != null)
                Show(hint);
            else if (shown != null)
                Deactivate<UICharacterHintContext>(FlagsOf(shown, CharacterHintContext.HintOptionsEnum.HideImmediate));
            shown = hint;
        }));
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        (_waiter is { SceneObject.ActiveSelf: true } ? _waiter : _administrator)?.Do(AgentUIAnimator.ActionEnum.Appear);
    }

    void Show(CharacterHintContext.Hint hint)
    {
        _line.Value = hint.LocString;
        ShowSpeaker();
        Activate<UICharacterHintContext>(FlagsOf(hint, CharacterHintContext.HintOptionsEnum.ShowImmediate));
    }

    static ContextActionFlags FlagsOf(CharacterHintContext.Hint hint, CharacterHintContext.HintOptionsEnum immediate) =>
        hint.Options.HasFlag(immediate) ? ContextActionFlags.NoAnimation : ContextActionFlags.None;

    async Task LoadCharactersAsync()
    {
        var (administrator, waiter) = (_characterReference.LoadAsync(), _waiterReference.LoadAsync());
        await Task.WhenAll(administrator.Task, waiter.Task);
        if (!this.IsAlive())
            return;
        _administrator = Place(administrator.Result);
        _waiter = Place(waiter.Result);
        ShowSpeaker();
    }

    AgentUIAnimator? Place(SceneObject? template) => template?.Copy(_characterParent).Get<AgentUIAnimator>();

    void ShowSpeaker()
    {
        var isWaiter = _line.Value.Get().Contains('!');
        _waiter?.SceneObject.SetActive(isWaiter);
        _administrator?.SceneObject.SetActive(!isWaiter);
    }
}
