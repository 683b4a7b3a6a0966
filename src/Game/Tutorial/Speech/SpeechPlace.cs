using Engine;
using Game.World;

namespace Game.Tutorial;

/// <summary>
/// Finds a place where a line does not hide the things in the light, for it speaks of them. What the finger points at stays free first of
/// all.
/// </summary>
static class SpeechPlace
{
    const float Bearable = 0.2f;   // share of a thing that may be hidden
    const float ClearlyBetter = 0.5f;   // hides at most this share of what the usual place hides
    const float AskedWeight = 5;   // of what the player is to tap; whatever else is lit weighs 1

    /// <summary>The size of a guest in the room, seen from the point where he stands. His own shape covers only his feet.</summary>
    static readonly Rect _person = new(-0.45f, 0, 0.9f, 1.9f);

    /// <param name="line">A rectangle that is anchored to the middle of its parent.</param>
    /// <param name="usual">Where the line stands unless another place is clearly better.</param>
    /// <param name="room">How far the line can move to each side.</param>
    public static Vector2 Find(RectTransform line, Vector2 usual, Vector2 room, Camera camera)
    {
        var lit = FindLit(line, camera);
        var best = usual;
        var least = CountHidden(usual);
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
        {
            var hidden = CountHidden(place);
            if (hidden < least)
                (best, least) = (place, hidden);
        }
        return best;

        // Adds up how much a line would hide there: half a thing is half of its weight.
        float CountHidden(Vector2 place)
        {
            var covered = new Rect(place.X + line.Rect.X, place.Y + line.Rect.Y, line.Rect.Width, line.Rect.Height);
            var hidden = 0f;
            foreach (var (area, weight) in lit)
                hidden += weight * area.CoveredBy(covered);
            return hidden;
        }
    }

    /// <summary>
    /// Finds the rectangles of all that stands in the light, seen from the parent of the line, and how much each weighs. The speaker and
    /// the finger do not count.
    /// </summary>
    static List<(Rect Area, float Weight)> FindLit(RectTransform line, Camera camera)
    {
        var found = new List<(Rect, float)>();
        var asked = TutorialFinger.Instance?.Target;
        Span<Vector3> corners = stackalloc Vector3[4];
        foreach (var thing in Highlighter.Targets)
        {
            if (!thing.IsAlive() || thing == TutorialFinger.Instance?.SceneObject)
                continue;
            if (thing.GetInChildren<UICharacterSpeechContext>() != null)
                continue;
            var weight = asked?.IsBelow(thing.Transform) == true ? AskedWeight : 1;
            if (thing.Transform is RectTransform area)
            {
                // The bubble of a wish hangs on a point, which has no size.
                if (area.Rect.Width == 0 && thing.GetInChildren<Graphic>() is { } picture)
                    area = picture.Area;
                area.GetWorldCorners(corners);
                Add(corners[0], corners[2], weight);
            }
            else if (Camera.Main is { } main)
            {
                var place = thing.Transform.Position;
                var low = place.AsVector2() + _person.Min;
                var high = place.AsVector2() + _person.Max;
                if (thing.GetInChildren<Collider>() is { } shape)
                {
                    low = Vector2.Min(low, shape.Bounds.Min);
                    high = Vector2.Max(high, shape.Bounds.Max);
                }
                Add(PointTo(main, low, place.Z), PointTo(main, high, place.Z), weight);
            }
        }
        return found;

        Vector3 PointTo(Camera main, Vector2 point, float depth) => camera.ViewportToWorld(main.WorldToViewport(new(point, depth)));

        void Add(Vector3 low, Vector3 high, float weight)
        {
            var from = line.Parent!.ToLocalPoint(low);
            var to = line.Parent.ToLocalPoint(high);
            if (to.X > from.X && to.Y > from.Y)
                found.Add((new(from.X, from.Y, to.X - from.X, to.Y - from.Y), weight));
        }
    }
}
