using Engine;

namespace SVCore;

/// <summary>The edges of a rectangle that keep within the safe area.</summary>
public enum SafeAreaMode
{
    Disabled = -1,
    FullScale = 0,

    /// <summary>The lower and the upper edge.</summary>
    VerticalScale = 1,

    /// <summary>The left and the right edge.</summary>
    HorizontalScale = 2,

    /// <summary>Four weights tell how far each edge moves into the safe area.</summary>
    Custom = 3,
}

/// <summary>
/// Moves the edges of its rectangle into the safe area, which nothing covers. The anchors of the rectangle have to refer to the whole
/// screen.
/// </summary>
public sealed class SafeAreaSupport : Behaviour
{
    public SafeAreaMode Mode;

    /// <summary>The weights for <see cref="SafeAreaMode.Custom"/>: 0 leaves the edge where it is, 1 moves it all the way.</summary>
    public float Top, Bottom, Left, Right;

    Vector2 _authoredAnchorMin, _authoredAnchorMax;

    public bool IsCustom => Mode == SafeAreaMode.Custom;

    /// <param name="safeArea">The safe area in fractions of the screen.</param>
    public void Apply(Rect safeArea)
    {
        if (Transform is not RectTransform area)
            return;
        var (left, bottom, right, top) = Mode switch
        {
            SafeAreaMode.FullScale => (1, 1, 1, 1),
            SafeAreaMode.VerticalScale => (0, 1, 0, 1),
            SafeAreaMode.HorizontalScale => (1, 0, 1, 0),
            SafeAreaMode.Custom => (Weight(Left), Weight(Bottom), Weight(Right), Weight(Top)),
            _ => (0f, 0f, 0f, 0f),
        };
        area.AnchorMin = _authoredAnchorMin + (safeArea.Min - _authoredAnchorMin) * new Vector2(left, bottom);
        area.AnchorMax = _authoredAnchorMax + (safeArea.Max - _authoredAnchorMax) * new Vector2(right, top);
    }

    protected override void OnWake()
    {
        if (Transform is not RectTransform area)
            return;
        _authoredAnchorMin = area.AnchorMin;
        _authoredAnchorMax = area.AnchorMax;
    }

    protected override void OnEnable() => SafeAreaSystem.Register(this);

    protected override void OnDisable() => SafeAreaSystem.Unregister(this);

    static float Weight(float value) => Math.Clamp(value, 0, 1);
}
