using Engine;
using Game.World;
using SVCore;

namespace Game.Tutorial;

/// <summary>Finds a place for a line at which it does not hide what it speaks of, and what therefore lies in the light.</summary>
static class SpeechPlace
{
    const float Bearable = 0.2f;     // of a thing that may be hidden
    const float ClearlyBetter = 0.5f;   // of what is hidden at the usual place

    /// <summary>What a lit guest takes up about his feet, in the world: his own shape is only where his feet are.</summary>
    static readonly Rect _person = new(-0.45f, 0, 0.9f, 1.9f);

    /// <param name="line">Lies in the middle of its parent.</param>
    /// <param name="usual">Where the line would stand, and stands unless another place is clearly better.</param>
    /// <param name="room">How far it can move to each side.</param>
    public static Vector2 Find(RectTransform line, Vector2 usual, Vector2 room, Camera camera)
    {
        var lit = FindLit(line, camera);
        var (best, least) = (usual, CountHidden(usual));
        if (least <= Bearable)
            return usual;
        least *= ClearlyBetter;
        ReadOnlySpan<Vector2> others =
        [
            usual with { Y = -usual.Y },
            new(0, -room.Y), new(room.X, -room.Y), new(-room.X, -room.Y),
            new(0, room.Y), new(room.X, room.Y), new(-room.X, room.Y),
        ];
        foreach (var place in others)
            if (CountHidden(place) is var hidden && hidden < least)
                (best, least) = (place, hidden);
        return best;

        float CountHidden(Vector2 place)
        {
            var covered = new Rect(place.X + line.Rect.X, place.Y + line.Rect.Y, line.Rect.Width, line.Rect.Height);
            var hidden = 0f;
            foreach (var thing in lit)
            {
                var width = Math.Min(covered.XMax, thing.XMax) - Math.Max(covered.X, thing.X);
                var height = Math.Min(covered.YMax, thing.YMax) - Math.Max(covered.Y, thing.Y);
                if (width > 0 && height > 0)
                    hidden += width * height / (thing.Width * thing.Height);
            }
            return hidden;
        }
    }

    /// <summary>In the room in which the line can move. The speaker and the finger that points do not count.</summary>
    static List<Rect> FindLit(RectTransform line, Camera camera)
    {
        var found = new List<Rect>();
        Span<Vector3> corners = stackalloc Vector3[4];
        foreach (var thing in Highlighter.Targets)
        {
            if (!thing.IsAlive() || thing == TutorialFinger.Instance?.SceneObject || thing.GetInChildren<UICharacterSpeechContext>() != null)
                continue;
            if (thing.Transform is RectTransform area)
            {
                area.GetWorldCorners(corners);
                Add(corners[0], corners[2]);
            }
            else if (Camera.Main is { } main)
            {
                var place = thing.Transform.Position;
                var (low, high) = (place.AsVector2() + _person.Min, place.AsVector2() + _person.Max);
                if (thing.GetInChildren<Collider>() is { } shape)
                    (low, high) = (Vector2.Min(low, shape.Bounds.Min), Vector2.Max(high, shape.Bounds.Max));
                Add(PointTo(main, low, place.Z), PointTo(main, high, place.Z));
            }
        }
        return found;

        Vector3 PointTo(Camera main, Vector2 point, float depth) => camera.ViewportToWorld(main.WorldToViewport(new(point, depth)));

        void Add(Vector3 low, Vector3 high)
        {
            var (from, to) = (line.Parent!.ToLocalPoint(low), line.Parent.ToLocalPoint(high));
            if (to.X > from.X && to.Y > from.Y)
                found.Add(new(from.X, from.Y, to.X - from.X, to.Y - from.Y));
        }
    }
}
