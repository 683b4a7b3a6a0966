using Engine;
using Engine.Streams;
using SVCore;

namespace Game.Equipment;

/// <summary>
/// A hint that hangs over a view for as long as it is wanted, such as the arrow of a lesson. When the view is exchanged, it hangs
/// over the new one.
/// </summary>
public sealed class HangingHint : IDisposable
{
    readonly ReactiveValue<bool> _isWanted = new();
    readonly IDisposable _subscription;
    readonly Func<Hints<UIFloatingHint>?> _kind;
    UIFloatingHint? _shown;
    Transform? _over;

    /// <param name="point">Where the hint hangs; none while there is no view.</param>
    public HangingHint(UIFloatingHint? template, int count, IObservable<Transform?> point)
    {
        _kind = () => PlacementHints.Of(template, count);
        _subscription = _isWanted
            .ThrottleToFrameEnd()
            .CombineLatest(point, static (isWanted, point) => isWanted ? point : null)
            .Subscribe(HangOver);
    }

    /// <summary>Whether the hint is to be seen. The value at the end of the frame counts.</summary>
    public bool IsWanted
    {
        get => _isWanted.Value;
        set => _isWanted.Value = value;
    }

    void HangOver(Transform? point)
    {
        if (point == _over && (point == null || _shown != null))
            return;
        Release();
        _over = point;
        if (!point.IsAlive() || _kind().HangOver(point) is not { } hint)
            return;
        _shown = hint;
        hint.OnReleasing += gone =>
        {
            if (_shown == gone)
                _shown = null;
        };
    }

    void Release()
    {
        var shown = _shown;
        _shown = null;
        if (shown.IsAlive())
            shown.Release();
    }

    public void Dispose()
    {
        _subscription.Dispose();
        Release();
    }
}
