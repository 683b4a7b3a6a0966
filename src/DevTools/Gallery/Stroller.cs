using Engine;

namespace DevTools.Gallery;

/// <summary>
/// Lets a figure of templates/people run along the ways of the café without a game around it: slowly at first and at the end, and in a
/// curve around corners.
/// </summary>
sealed class Stroller : Behaviour
{
    const float TopSpeed = 3.4f, SlowestSpeed = 0.35f, Acceleration = 11;
    const float CornerCut = 0.4f;   // units before and behind a corner that the way is rounded on

    static readonly int _velocity = Animator.Hash("Velocity");

    IReadOnlyList<Vector3> _way = [];
    float _length, _walked, _speed;

    public bool IsWalking => _walked < _length;

    public void WalkTo(Vector3 goal)
    {
        _way = NavigationGraph.Current!.FindPath(Transform.Position, goal).Points;
        _length = 0;
        _walked = 0;
        for (var i = 1; i < _way.Count; i++)
            _length += Flat(_way[i] - _way[i - 1]).Length();
    }

    protected override void OnUpdate()
    {
        if (IsWalking && Time.Delta > 0)
            Walk(Time.Delta);
        else
            _speed = 0;
        GetInChildren<Animator>()!.SetFloat(_velocity, _speed);
    }

    void Walk(float seconds)
    {
        var fastest = Math.Min(TopSpeed, MathF.Sqrt(2 * Acceleration * (_length - _walked)) + SlowestSpeed);
        _speed = Math.Min(fastest, _speed + Acceleration * seconds);
        _walked = Math.Min(_length, _walked + _speed * seconds);
        var cut = Math.Min(CornerCut, Math.Min(_walked, _length - _walked));
        var position = (PointAt(_walked - cut) + PointAt(_walked + cut)) / 2;
        var step = Flat(position - Transform.Position);
        Transform.Position = position;
        if (Math.Abs(step.X) > 0.3f * step.Length())
            GetInChildren<FigureRenderer>()!.Transform.Parent!.LocalScale = new(step.X > 0 ? -1 : 1, 1, 1);
    }

    Vector3 PointAt(float distance)
    {
        for (var i = 1; i < _way.Count; i++)
        {
            var length = Flat(_way[i] - _way[i - 1]).Length();
            if (distance <= length)
                return Vector3.Lerp(_way[i - 1], _way[i], Math.Max(distance, 0) / length);
            distance -= length;
        }
        return _way[^1];
    }

    static Vector2 Flat(Vector3 v) => new(v.X, v.Y);
}
