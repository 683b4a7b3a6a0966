using System.Linq;
using Engine;

namespace Players;

/// <summary>Something in the room that hides what is behind it.</summary>
/// <param name="Owner">Whose it is. Nobody hides himself.</param>
/// <param name="Depth">What has less is in front.</param>
sealed record Shape(string Name, object Owner, float Depth, params Patch[] Patches)
{
    public bool MayHide(Shape other) =>
        Owner != other.Owner && Depth < other.Depth && Array.Exists(Patches, patch => patch.Area.Overlaps(other.Patches[0].Area));

    public bool Holds(Vector2 point) => Array.Exists(Patches, patch => patch.Holds(point));
}

/// <summary>A box in the room, or the ellipse in it.</summary>
readonly record struct Patch(Rect Area, bool IsRound)
{
    const int Steps = 5;

    /// <summary>Points that lie evenly in the patch.</summary>
    public IEnumerable<Vector2> Points
    {
        get
        {
            for (var i = 0; i < Steps * Steps; i++)
            {
                var point = Area.Min + new Vector2(i % Steps + 0.5f, i / Steps + 0.5f) / Steps * Area.Size;
                if (Holds(point))
                    yield return point;
            }
        }
    }

    public bool Holds(Vector2 point)
    {
        var fromMiddle = (point - Area.Center) / Area.Size * 2;
        return IsRound ? fromMiddle.LengthSquared() <= 1 : Math.Abs(fromMiddle.X) <= 1 && Math.Abs(fromMiddle.Y) <= 1;
    }
}
