using Engine;

namespace Game.Tutorial;

/// <summary>Finds the points of the screen that a <see cref="ContextedScreenMap"/> names.</summary>
public static class ScreenAnchorMap
{
    public static string GetTagName(ScreenPointEnum point) => $"Screen{point}";

    public static SceneObject? FindAnchorObject(ScreenPointEnum point) => ContextedTags.FindFirst(GetTagName(point));

    public static Transform? GetAnchor(ScreenPointEnum point) => FindAnchorObject(point)?.Transform;

    /// <summary>The pivot with which a rectangle at the point stays on the screen.</summary>
    public static Vector2 GetPivot(ScreenPointEnum point) => point switch
    {
        ScreenPointEnum.CenterTop => new(0.5f, 1),
        ScreenPointEnum.LeftTop => new(0, 1),
        ScreenPointEnum.RightTop => new(1, 1),
        ScreenPointEnum.Left => new(0, 0.5f),
        ScreenPointEnum.Right => new(1, 0.5f),
        ScreenPointEnum.LeftBottom => new(0, 0),
        ScreenPointEnum.CenterBottom => new(0.5f, 0),
        ScreenPointEnum.RightBottom => new(1, 0),
        _ => new(0.5f),
    };
}
