using Engine;

namespace SVCore;

/// <summary>Which edges of a rectangle keep within the safe area.</summary>
public enum SafeAreaMode
{
    Disabled = -1,
    FullScale = 0,

    /// <summary>The lower and the upper edge.</summary>
    VerticalScale = 1,

    /// <summary>The left and the right edge.</summary>
    HorizontalScale = 2,

    /// <summary>As far as the four weights say.</summary>
    Custom = 3,
}

/// <summary>
/// Moves the edges of its rectangle, which hangs on the whole screen, to where nothing covers them. Each goes from its place in
/// content towards the edge of the safe area.
/// </summary>
public sealed class SafeAreaSupport : Behaviour
{
    public SafeAreaMode Mode;

    /// <summary>For <see cref="SafeAreaMode.Custom"/>: 0 leaves the edge where it is, 1 moves it all the way.</summary>
    public float Top, Bottom, Left, Right;

    Vector2 _authoredAnchorMin, _authoredAnchorMax;

    public bool IsCustom => Mode == SafeAreaMode.Custom;

    /// <summary>Takes the area as fractions of the screen.</summary>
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
        if (Transform is RectTransform area)
            (_authoredAnchorMin, _authoredAnchorMax) = (area.AnchorMin, area.AnchorMax);
    }

    protected override void OnEnable() => SafeAreaSystem.Register(this);

    protected override void OnDisable() => SafeAreaSystem.Unregister(this);

    static float Weight(float value) => Math.Clamp(value, 0, 1);
}
