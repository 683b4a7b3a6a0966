namespace Engine;

/// <summary>The usual tweens of places, sizes and turns. Their target is the transform that they move.</summary>
public static class TransformTweens
{
    public static Tween ScaleTo(this Transform t, Vector3 scale, float seconds) =>
        Tween.Vector(() => t.LocalScale, v => t.LocalScale = v, scale, seconds).SetTarget(t);

    public static Tween ScaleTo(this Transform t, float scale, float seconds) => t.ScaleTo(new Vector3(scale), seconds);

    /// <summary>Moves to a place in the world.</summary>
    public static Tween MoveTo(this Transform t, Vector3 position, float seconds) =>
        Tween.Vector(() => t.Position, v => t.Position = v, position, seconds).SetTarget(t);

    /// <summary>Moves to a place within the parent.</summary>
    public static Tween LocalMoveTo(this Transform t, Vector3 position, float seconds) =>
        Tween.Vector(() => t.LocalPosition, v => t.LocalPosition = v, position, seconds).SetTarget(t);

    /// <summary>Turns to angles in degrees within the parent, the shorter way round.</summary>
    public static Tween RotateTo(this Transform t, Vector3 angles, float seconds)
    {
        var from = t.LocalAngles;
        return Tween.Float(() =>
        {
            from = t.LocalAngles;
            return 0;
        }, phase => t.LocalAngles = from + Shorter(angles - from) * phase, 1, seconds).SetTarget(t);

        static Vector3 Shorter(Vector3 turn) => new(Shortest(turn.X), Shortest(turn.Y), Shortest(turn.Z));

        static float Shortest(float degrees) => MathF.IEEERemainder(degrees, 360);
    }

    public static Tween SizeTo(this RectTransform t, Vector2 sizeDelta, float seconds) =>
        Tween.Vector(() => t.SizeDelta, v => t.SizeDelta = v, sizeDelta, seconds).SetTarget(t);

    /// <summary>Moves along curved pieces at an even speed, in the world.</summary>
    public static Tween MoveAlong(this Transform t, float seconds, params ReadOnlySpan<CurvePiece> pieces)
    {
        var path = new CurvePath(pieces);
        return Tween.Float(() =>
        {
            path.Begin(t.Position);
            return 0;
        }, phase => t.Position = path.At(phase), 1, seconds).SetTarget(t);
    }

    /// <summary>Swings to the given change of scale and back, and settles.</summary>
    /// <param name="vibrato">Swings a second, counting each way.</param>
    /// <param name="elasticity">How far it swings to the other side: 0 not at all, 1 as far.</param>
    public static Tween PunchScale(this Transform t, Vector3 change, float seconds, int vibrato = 10, float elasticity = 1)
    {
        var rest = t.LocalScale;
        var swings = Math.Max(1, MathF.Round(vibrato * seconds / 2));
        return Tween.Float(() =>
        {
            rest = t.LocalScale;
            return 0;
        }, phase =>
        {
            var swing = MathF.Sin(phase * swings * MathF.PI) * (swings > 1 ? 1 - phase : 1);
            t.LocalScale = phase >= 1 ? rest : rest + change * (swing < 0 ? swing * elasticity : swing);
        }, 1, seconds).SetEase(Ease.Linear).SetTarget(t);
    }

    /// <summary>Shakes the angles about where they are, and returns to them.</summary>
    /// <param name="vibrato">Jerks a second.</param>
    /// <param name="randomness">0 swings evenly from side to side; 180 takes any strength.</param>
    public static Tween ShakeRotation(
        this Transform t, Vector3 strength, float seconds, int vibrato = 10, float randomness = 90, bool fadeOut = true)
    {
        var rest = t.LocalAngles;
        var jerks = Math.Max(1, (int)(vibrato * seconds));
        var chance = new System.Random(jerks);   // the game's own chance stays untouched
        var current = -1;
        var from = Vector3.Zero;
        var to = Vector3.Zero;
        return Tween.Float(() =>
        {
            rest = t.LocalAngles;
            return 0;
        }, phase =>
        {
            var at = phase * jerks;
            var jerk = Math.Min((int)at, jerks - 1);
            if (jerk != current)
            {
                (current, from) = (jerk, to);
                to = jerk == jerks - 1 ? Vector3.Zero : strength * Side(jerk);
            }
            var fade = fadeOut ? 1 - phase : 1;
            t.LocalAngles = phase >= 1 ? rest : rest + Vector3.Lerp(from, to, at - jerk) * fade;
        }, 1, seconds).SetEase(Ease.Linear).SetTarget(t);

        float Side(int jerk) => (jerk % 2 == 0 ? 1 : -1) * (1 - randomness / 180 * (float)chance.NextDouble());
    }
}

/// <summary>A curve from where the piece before ended, drawn towards two control points.</summary>
public readonly record struct CurvePiece(Vector3 End, Vector3 Control1, Vector3 Control2);

/// <summary>Curved pieces in a row, measured so that they can be walked at an even speed.</summary>
sealed class CurvePath
{
    const int Samples = 10;   // a piece

    readonly CurvePiece[] _pieces;
    readonly float[] _lengths;
    Vector3 _start;

    public CurvePath(ReadOnlySpan<CurvePiece> pieces)
    {
        if (pieces.IsEmpty)
            throw new ArgumentException("A path needs at least one piece.");
        _pieces = pieces.ToArray();
        _lengths = new float[_pieces.Length * Samples + 1];
    }

    public void Begin(Vector3 start)
    {
        _start = start;
        var last = start;
        for (var i = 1; i < _lengths.Length; i++)
        {
            var point = Point((float)i / Samples);
            _lengths[i] = _lengths[i - 1] + Vector3.Distance(last, point);
            last = point;
        }
    }

    public Vector3 At(float phase)
    {
        var length = _lengths[^1] * phase;
        var i = 1;
        while (i < _lengths.Length - 1 && _lengths[i] < length)
            i++;
        var step = _lengths[i] - _lengths[i - 1];
        return Point((i - 1 + (step > 0 ? (length - _lengths[i - 1]) / step : 0)) / Samples);
    }

    /// <summary>A point of the way: 0 to 1 is on the first piece, 1 to 2 on the second.</summary>
    Vector3 Point(float at)
    {
        var i = Math.Clamp((int)at, 0, _pieces.Length - 1);
        var (t, p) = (at - i, _pieces[i]);
        var from = i == 0 ? _start : _pieces[i - 1].End;
        var u = 1 - t;
        return u * u * u * from + 3 * u * u * t * p.Control1 + 3 * u * t * t * p.Control2 + t * t * t * p.End;
    }
}
