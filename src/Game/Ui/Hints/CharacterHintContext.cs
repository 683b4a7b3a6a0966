using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using SVCore;

namespace Game.Ui;

/// <summary>
/// The advice that windows give while they are shown. The latest that is still held counts; when it goes, the one before it comes back.
/// </summary>
public sealed class CharacterHintContext : BaseDataContext
{
    readonly ReactiveList<Hint> _hints = [];
    readonly ReactiveValue<Hint?> _current = new();

    [Flags]
    public enum HintOptionsEnum
    {
        None = 0,

        /// <summary>It is there at once.</summary>
        ShowImmediate = 1,

        /// <summary>It is gone at once, unless another one follows.</summary>
        HideImmediate = 2,
    }

    public sealed class Hint(LocalizedString text, HintOptionsEnum options = HintOptionsEnum.None)
    {
        public LocalizedString LocString { get; } = text;

        public HintOptionsEnum Options { get; } = options;
    }

    /// <summary>A frame late, so that one window can give way to another without a break.</summary>
    public IReadOnlyReactiveValue<Hint?> CurrHint => _current;

    /// <summary>Disposing the result takes it back: a window does so when it closes.</summary>
    public IDisposable ShowHint(Hint hint)
    {
        _hints.Add(hint);
        return Disposable.Create(() => _hints.Remove(hint));
    }

    protected override void OnWake()
    {
        base.OnWake();
        OnDestroyDisposables.Add(_hints.CountValue.Select(_ => _hints.Count > 0 ? _hints[^1] : null).ThrottleFrames(1).Subscribe(hint => _current.Value = hint));
    }
}
