using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using SVCore;

namespace Game.Ui;

/// <summary>
/// The advice that windows give while they are shown. The latest is seen; when it is taken back, the one before it returns.
/// </summary>
public sealed class CharacterHintContext : BaseDataContext
{
    readonly ReactiveList<Hint> _hints = [];
    readonly ReactiveValue<Hint?> _current = new();

    [Flags]
    public enum HintOptionsEnum
    {
        None = 0,

        /// <summary>The speaker is there at once, without an animation.</summary>
        ShowImmediate = 1,

        /// <summary>The speaker is gone at once, unless more advice follows.</summary>
        HideImmediate = 2,
    }

    public sealed class Hint(LocalizedString text, HintOptionsEnum options = HintOptionsEnum.None)
    {
        public LocalizedString LocString { get; } = text;

        public HintOptionsEnum Options { get; } = options;
    }

    /// <summary>The advice that is shown. It changes a frame late, so that one window can give way to another without a break.</summary>
    public IReadOnlyReactiveValue<Hint?> CurrHint => _current;

    /// <summary>Shows advice until the result is disposed. A window does that when it closes.</summary>
    public IDisposable ShowHint(Hint hint)
    {
        _hints.Add(hint);
        return Disposable.Create(() => _hints.Remove(hint));
    }

    protected override void OnWake()
    {
        base.OnWake();
        OnDestroyDisposables.Add(_hints.CountValue
            .Select(_ => _hints.Count > 0 ? _hints[^1] : null)
            .ThrottleFrames(1)
            .Subscribe(hint => _current.Value = hint));
    }
}
