using Engine;

namespace SVCore;

/// <summary>
/// Lets a window grow on a screen that is higher than the one it is drawn for, as long as the width has room for the window and its
/// neighbour. A window that is as wide as the screen then shows less at once, but larger. The parent of the window has to fill the screen.
/// </summary>
public sealed class WindowFit : Behaviour
{
    const float Edge = 24;   // units that stay free at the sides of the screen

    /// <summary>Units that stay free on the left, for example for somebody who gives advice there.</summary>
    public float LeftEdge = Edge;

    /// <summary>An object beside the window that needs room too, as long as it is switched on.</summary>
    public RectTransform? Neighbour;

    /// <summary>An object that looks over the upper edge of the window, and moves with that edge.</summary>
    public RectTransform? Behind;

    Vector2 _position, _positionBehind;   // the places in the template
    float _sideMargins;
    float _fit = 1;

    /// <summary>The part of its size that the window has reached, from 0 to 1. Animators move this instead of the scale.</summary>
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

    protected override void OnLateUpdate() => Fit();   // the size of the screen can change, and the neighbour can come or go

    void Fit()
    {
        if (IsHigh || GetInParents<Canvas>(includeInactive: true) is not { } canvas)
            return;   // a window that is as high as the screen needs not grow
        var fit = Math.Max(1, Room.Y / canvas.Root.ReferenceSize.Y);
        var (left, right) = GetExtent();
        if (!IsWide)
            fit = Math.Clamp((Room.X - LeftEdge - Edge) / (right - left), 1, fit);
        if (fit == 1 && _fit == 1)
            return;
        _fit = fit;
        Area.LocalScale = new(Growth * fit);
        var position = _position * fit;
        if (IsWide)
            Area.SizeDelta = Area.SizeDelta with { X = (Room.X + _sideMargins) / fit - Room.X };
        else if (fit > 1)
        {
            var leftmost = LeftEdge - Room.X / 2 - left * fit;
            var rightmost = Room.X / 2 - Edge - right * fit;
            position.X = Math.Max(leftmost, Math.Min(position.X, rightmost));
        }
        Area.AnchoredPosition = position;
        Behind?.AnchoredPosition = _positionBehind + new Vector2(position.X - _position.X, (_position.Y + Area.Rect.YMax) * (fit - 1));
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
