using Engine;

namespace SVCore;

/// <summary>
/// Lets a window use a screen that is higher than the one it is drawn for: it grows with the height, as long as the width has room for it
/// and for what stands beside it. One that is as wide as the screen shows less at once, but larger. The object above fills the screen.
/// </summary>
public sealed class WindowFit : Behaviour
{
    const float Edge = 24;   // units that stay free at the sides of the screen

    /// <summary>Units that stay free on the left, where somebody gives advice.</summary>
    public float LeftEdge = Edge;

    /// <summary>Belongs to the window and stands beside it, when it is there at all.</summary>
    public RectTransform? Neighbour;

    /// <summary>Looks over the upper edge of the window, and stays there.</summary>
    public RectTransform? Behind;

    Vector2 _position, _positionBehind;   // as they are drawn
    float _sideMargins;
    float _fit = 1;

    /// <summary>How far it has come, from 0 to its whole size. For animators: a window does not know its size on this screen.</summary>
    public float Growth
    {
        get;
        set
        {
            field = value;
            Area.LocalScale = new(value * _fit);
        }
    } = 1;

    RectTransform Area => (RectTransform)Transform;

    Vector2 Room => ((RectTransform)Transform.Parent!).Rect.Size;

    bool IsWide => Area.AnchorMin.X != Area.AnchorMax.X;

    bool IsHigh => Area.AnchorMin.Y != Area.AnchorMax.Y;

    protected override void OnWake()
    {
        _position = Area.AnchoredPosition;
        _positionBehind = Behind?.AnchoredPosition ?? default;
        _sideMargins = Area.SizeDelta.X;
    }

    protected override void OnEnable() => Fit();

    /// <summary>The size of the screen can change, and what stands beside the window can come.</summary>
    protected override void OnLateUpdate() => Fit();

    void Fit()
    {
        if (IsHigh || GetInParents<Canvas>(includeInactive: true) is not { } canvas)
            return;   // it fills the screen anyway
        var fit = Math.Max(1, Room.Y / canvas.Root.ReferenceSize.Y);
        var (left, right) = GetExtent();
        if (!IsWide)
            fit = Math.Clamp((Room.X - LeftEdge - Edge) / (right - left), 1, fit);
        if (fit == 1 && _fit == 1)
            return;
        _fit = fit;
        Area.LocalScale = new(Growth * fit);
        Area.AnchoredPosition = _position * fit;
        if (IsWide)
            Area.SizeDelta = Area.SizeDelta with { X = (Room.X + _sideMargins) / fit - Room.X };
        else if (fit > 1)
            Area.AnchoredPosition = Area.AnchoredPosition with { X = Math.Max(LeftEdge - Room.X / 2 - left * fit, Math.Min(_position.X * fit, Room.X / 2 - Edge - right * fit)) };
        Behind?.AnchoredPosition = _positionBehind + new Vector2(Area.AnchoredPosition.X - _position.X, (_position.Y + Area.Rect.YMax) * (fit - 1));
    }

    /// <summary>How far the window and its neighbour reach to both sides of its middle.</summary>
    (float Left, float Right) GetExtent()
    {
        var (left, right) = (Area.Rect.X, Area.Rect.XMax);
        if (Neighbour is not { } neighbour || !neighbour.SceneObject.ActiveSelf)
            return (left, right);
        var middle = neighbour.LocalPosition.X;
        return (Math.Min(left, middle + neighbour.Rect.X), Math.Max(right, middle + neighbour.Rect.XMax));
    }
}
