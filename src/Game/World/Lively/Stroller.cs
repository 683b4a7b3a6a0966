using Engine;

namespace Game.World;

/// <summary>
/// Somebody who walks along the ways of the café: slowly at first and at the end, round the corners, and as deep as the way is there.
/// Sits on a template of templates/people.
/// </summary>
abstract class Stroller : Behaviour
{
    const float TurnSeconds = 0.18f, TurnSquash = 0.9f;
    const float CornerCut = 0.4f;   // units before and behind a corner that the way is rounded on
    const float SlowestSpeed = 0.35f;

    static readonly int _random = Animator.Hash("Random"), _velocity = Animator.Hash("Velocity");

    IReadOnlyList<Vector3> _way = [];
    float _length, _walked, _speed, _sinceStep, _turn = 1;
    double _nextRandom;
    bool _facesRight;

    protected abstract float TopSpeed { get; }

    protected abstract float Acceleration { get; }

    /// <summary>How far apart the feet come down, as the figure is drawn.</summary>
    protected abstract float StepLength { get; }

    protected abstract float StepVolume { get; }

    protected Animator Animator { get; private set; } = null!;

    protected FigureRenderer Body { get; private set; } = null!;

    /// <summary>What the hands hold, over what the figure always wears.</summary>
    protected FigureSkin Skin { get; } = new("in hand");

    public bool IsWalking => _walked < _length;

    protected override void OnEnable()
    {
        Body = SceneObject.GetInChildren<FigureRenderer>()!;
        Animator = SceneObject.GetInChildren<Animator>()!;
        Body.Figure!.Skin = Skin;
    }

    public void WalkTo(Vector3 goal)
    {
        var path = NavigationGraph.Current!.FindPath(Transform.Position, goal);
        if (path.HasError)
            Log.Error($"{SceneObject.Name}: {path.Error}");
        (_way, _length, _walked) = (path.Points, 0, 0);
        for (var i = 1; i < _way.Count; i++)
            _length += Flat(_way[i] - _way[i - 1]).Length();
    }

    public void PlaceAt(Vector3 position)
    {
        Transform.Position = position;
        (_length, _walked, _speed) = (0, 0, 0);
    }

    public void Face(bool right)
    {
        if (_facesRight == right)
            return;
        (_facesRight, _turn) = (right, 0);
    }

    protected override void OnUpdate()
    {
        var delta = Time.Delta;
        if (delta <= 0)
            return;
        if (IsWalking)
            Walk(delta);
        else
            _speed = 0;
        Animator.SetFloat(_velocity, _speed);
        if (_turn < 1)
            Turn(delta);
        if (Time.Now < _nextRandom)
            return;
        _nextRandom = Time.Now + 0.2;
        Animator.SetFloat(_random, Engine.Random.Value);
    }

    void Walk(float delta)
    {
        var left = _length - _walked;
        var fastest = Math.Min(TopSpeed, MathF.Sqrt(2 * Acceleration * left) + SlowestSpeed);
        _speed = Math.Min(fastest, _speed + Acceleration * delta);
        _walked += _speed * delta;
        if (_walked >= _length)
            _walked = _length;
        var cut = Math.Min(CornerCut, Math.Min(_walked, _length - _walked));
        var position = (PointAt(_walked - cut) + PointAt(_walked + cut)) / 2;
        var step = Flat(position - Transform.Position);
        Transform.Position = position;
        if (Math.Abs(step.X) > 0.3f * step.Length())
            Face(step.X > 0);
        _sinceStep += step.Length();
        if (_sinceStep < StepLength)
            return;
        _sinceStep -= StepLength;
        Sounds.Play("event:/Staff/Step", StepVolume);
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

    /// <summary>Turning is mirroring, hidden by a short squeeze.</summary>
    void Turn(float delta)
    {
        _turn = Math.Min(_turn + delta / TurnSeconds, 1);
        var root = Body.Transform.Parent!;
        var isRight = _turn >= 0.5f ? _facesRight : root.LocalScale.X < 0;
        if (isRight != root.LocalScale.X < 0)
            OnTurned(isRight);
        root.LocalScale = new(isRight ? -1 : 1, 1 - (1 - TurnSquash) * MathF.Sin(_turn * MathF.PI), 1);
    }

    protected virtual void OnTurned(bool right) { }

    /// <summary>Puts a picture into a place of the figure, or takes it away.</summary>
    protected void Hold(string place, Sprite? sprite)
    {
        const string item = "item";
        var data = Body.Data!;
        var slot = data.FindSlot(place);
        if (sprite != null)
            Skin.Set(slot, item, data.DefaultSkin.Get(slot, item)!.With(sprite));
        else
            Skin.Remove(slot, item);
    }

    protected static Vector2 Flat(Vector3 v) => new(v.X, v.Y);
}
