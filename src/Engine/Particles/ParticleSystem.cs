namespace Engine;

/// <summary>
/// Many short-lived pictures: sparks, steam, flying coins. It plays by itself from its authored settings,
/// and code can steer every particle.
/// </summary>
public sealed class ParticleSystem : Renderer
{
    [Authored] ParticleMain _main = new();
    [Authored] ParticleEmission _emission = new();
    [Authored] ParticleShape _shape = new();
    [Authored] ParticleLife _life = new();
    [Authored] Sprite? _sprite;

    Particle[] _particles = [];
    float _time;
    float _unmade;   // particles that are due by the rate and not yet made, mostly a part of one
    bool _isEmitting;

    public ParticleMain Main => _main;

    public ParticleEmission Emission => _emission;

    public ParticleShape Shape => _shape;

    public ParticleLife Life => _life;

    /// <summary>The picture of each particle; a plain square without one.</summary>
    public Sprite? Sprite { get => _sprite; set => _sprite = value; }

    public int ParticleCount { get; private set; }

    /// <summary>Whether the system emits, or will when its delay is over.</summary>
    public bool IsPlaying => _isEmitting;

    /// <summary>
    /// Whether it emits or has living particles. A system that is switched off does neither, also when it was told to play.
    /// </summary>
    public bool IsRunning(bool withChildren = true)
    {
        if (IsActiveAndEnabled && (_isEmitting || ParticleCount > 0))
            return true;
        if (!withChildren)
            return false;
        for (var i = 0; i < Transform.ChildCount; i++)
            if (IsAnyAlive(Transform.GetChild(i)))
                return true;
        return false;
    }

    static bool IsAnyAlive(Transform t)
    {
        if (!t.SceneObject.IsActive)
            return false;
        if (t.SceneObject.Get<ParticleSystem>() is { } system && system.IsRunning(false))
            return true;
        for (var i = 0; i < t.ChildCount; i++)
            if (IsAnyAlive(t.GetChild(i)))
                return true;
        return false;
    }

    public void Play(bool withChildren = true)
    {
        ForEach(withChildren, static s =>
        {
            if (s._isEmitting)
                return;
            s._isEmitting = true;
            s._time = -s._main.StartDelay;
            s._unmade = 0;
        });
    }

    /// <summary>Ends emission. Living particles finish, unless they are cleared as well.</summary>
    public void Stop(bool withChildren = true, bool clear = false)
    {
        ForEach(withChildren, static s => s._isEmitting = false);
        if (clear)
            Clear(withChildren);
    }

    public void Clear(bool withChildren = true) => ForEach(withChildren, static s => s.ParticleCount = 0);

    void ForEach(bool withChildren, Action<ParticleSystem> action)
    {
        action(this);
        if (!withChildren)
            return;
        foreach (var system in SceneObject.GetAllInChildren<ParticleSystem>(true))
            if (system != this)
                action(system);
    }

    /// <summary>Makes particles now, whether the system plays or not.</summary>
    public void Emit(int count)
    {
        count = Math.Min(count, _main.MostParticles - ParticleCount);
        if (count <= 0)
            return;
        var needed = ParticleCount + count;
        if (_particles.Length < needed)
            Array.Resize(ref _particles, Math.Min(_main.MostParticles, Math.Max(needed, Math.Max(16, _particles.Length * 2))));
        for (var i = 0; i < count; i++)
            _particles[ParticleCount++] = Create();
    }

    /// <summary>Copies the living particles, and says how many there are.</summary>
    public int GetParticles(Span<Particle> into)
    {
        var count = Math.Min(ParticleCount, into.Length);
        _particles.AsSpan(0, count).CopyTo(into);
        return count;
    }

    /// <summary>Replaces the living particles.</summary>
    public void SetParticles(ReadOnlySpan<Particle> particles)
    {
        if (_particles.Length < particles.Length)
            _particles = new Particle[particles.Length];
        particles.CopyTo(_particles);
        ParticleCount = particles.Length;
    }

    Particle Create()
    {
        var (at, direction) = Place();
        var speed = Between(_main.StartSpeed);
        var width = Between(_main.StartSize) * _main.StartSizeXMultiplier;
        var height = _main.SeparateSizes ? Between(_main.StartHeight) * _main.StartSizeYMultiplier : width;
        var lifetime = Between(_main.StartLifetime);
        if (_main.InWorldSpace)
        {
            ref readonly var world = ref Transform.World;
            at = Vector2.Transform(at, world);
            direction = Vector2.TransformNormal(direction, world);
        }
        return new()
        {
            Position = at,
            Velocity = direction * speed,
            StartSize = new(width, height),
            StartColor = _main.StartColorTo is { } to ? Color.Lerp(_main.StartColor, to, Random.Value) : _main.StartColor,
            Rotation = Between(_main.StartRotation),
            Spin = Between(_life.Spin),
            StartLifetime = lifetime,
            RemainingLifetime = lifetime,
        };
    }

    (Vector2 At, Vector2 Direction) Place()
    {
        var (at, direction) = (Vector2.Zero, Vector2.UnitY);
        switch (_shape.Kind)
        {
            case ParticleShapeKind.Circle:
                direction = Direction(Random.Value * 360);
                at = direction * _shape.Radius * MathF.Sqrt(Random.Value);
                break;
            case ParticleShapeKind.CircleEdge:
                direction = Direction(Random.Value * 360);
                at = direction * _shape.Radius;
                break;
            case ParticleShapeKind.Cone:
                var side = Random.Range(-1f, 1f);
                at = new(side * _shape.Radius, 0);
                direction = Direction(90 - side * _shape.Angle);
                break;
            case ParticleShapeKind.Box:
                at = new(Random.Range(-0.5f, 0.5f), Random.Range(-0.5f, 0.5f));
                break;
        }
        at *= new Vector2(_shape.Scale.X, _shape.Scale.Y);
        if (_shape.Rotation != 0)
        {
            var turn = Matrix3x2.CreateRotation(_shape.Rotation * MathF.PI / 180);
            (at, direction) = (Vector2.Transform(at, turn), Vector2.Transform(direction, turn));
        }
        return (at + _shape.Offset, direction);

        static Vector2 Direction(float degrees)
        {
            var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
            return new(cos, sin);
        }
    }

    static float Between(Vector2 range) => range.X == range.Y ? range.X : Random.Range(range.X, range.Y);

    protected internal override void OnEnable()
    {
        base.OnEnable();
        if (_main.PlayOnStart)
            Play(withChildren: false);
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        _isEmitting = false;
        ParticleCount = 0;
    }

    protected internal override void OnUpdate()
    {
        if (!_isEmitting && ParticleCount == 0)
            return;
        var delta = _main.UseUnscaledTime ? Time.UnscaledDelta : Time.Delta;
        if (delta <= 0)
            return;
        Age(delta);
        if (_isEmitting)
            EmitDue(delta);
    }

    void Age(float delta)
    {
        var keep = MathF.Exp(-_life.Drag * delta);
        var kept = 0;   // the living close up, in their order
        for (var i = 0; i < ParticleCount; i++)
        {
            ref var p = ref _particles[i];
            p.RemainingLifetime -= delta;
            if (p.RemainingLifetime <= 0)
                continue;
            p.Velocity.Y -= _main.Gravity * delta;
            p.Velocity *= keep;
            var velocity = p.Velocity;
            if (_life.VelocityX != null)
                velocity.X += _life.VelocityX.Evaluate(p.Age) * _life.VelocityXMultiplier;
            if (_life.VelocityY != null)
                velocity.Y += _life.VelocityY.Evaluate(p.Age) * _life.VelocityYMultiplier;
            p.Position += velocity * delta;
            p.Rotation += p.Spin * delta;
            if (kept != i)
                _particles[kept] = p;
            kept++;
        }
        ParticleCount = kept;
    }

    void EmitDue(float delta)
    {
        var from = _time;
        _time += delta;
        if (_time < 0)
            return;
        from = Math.Max(from, 0);
        var end = _main.Loop ? _time : Math.Min(_time, _main.Duration);
        if (_emission.Enabled)
        {
            _unmade += Math.Max(end - from, 0) * _emission.Rate * _emission.RateMultiplier;
            var due = (int)_unmade;
            _unmade -= due;
            foreach (var burst in _emission.Bursts)
                due += CountOf(burst, from, end);
            Emit(due);
        }
        if (!_main.Loop && _time >= _main.Duration)
            _isEmitting = false;
    }

    /// <summary>The number of particles that a burst makes between two moments.</summary>
    int CountOf(ParticleBurst burst, float from, float to)
    {
        var count = 0;
        for (var i = TimesBefore(burst, to) - TimesBefore(burst, from); i > 0; i--)
            if (burst.Probability >= 1 || Random.Value <= burst.Probability)
                count += burst.Count;
        return count;
    }

    /// <summary>How often a burst has come before a moment. It begins anew with each turn of a looping system.</summary>
    int TimesBefore(ParticleBurst burst, float moment)
    {
        if (!_main.Loop)
            return TimesInTurn(burst, moment);
        var turn = Math.Max(_main.Duration, 0.01f);
        var turns = (int)(moment / turn);
        return turns * TimesInTurn(burst, turn) + TimesInTurn(burst, moment - turns * turn);
    }

    static int TimesInTurn(ParticleBurst burst, float moment)
    {
        if (moment <= burst.Time)
            return 0;
        var times = (int)MathF.Ceiling((moment - burst.Time) / Math.Max(burst.Interval, 0.001f));
        return burst.Cycles == 0 ? times : Math.Min(times, burst.Cycles);
    }

    public override Bounds Bounds
    {
        get
        {
            if (ParticleCount == 0)
                return new(Transform.Position, Vector3.Zero);
            var min = _particles[0].Position;
            var max = min;
            var size = 0f;
            for (var i = 0; i < ParticleCount; i++)
            {
                ref readonly var p = ref _particles[i];
                (min, max) = (Vector2.Min(min, p.Position), Vector2.Max(max, p.Position));
                size = Math.Max(size, Math.Max(p.StartSize.X, p.StartSize.Y));
            }
            var area = Rect.FromCorners(min - new Vector2(size), max + new Vector2(size));
            return _main.InWorldSpace ? new(new(area.Center, Transform.Position.Z), new(area.Size / 2, 0)) : Transform.ToWorldBounds(area);
        }
    }

    protected override void DrawSelf(DrawContext context)
    {
        if (_main.InWorldSpace)
            context.Matrix = context.Camera?.GetMatrix(context.Size) ?? context.Matrix;
        var space = context.Matrix;
        for (var i = 0; i < ParticleCount; i++)
        {
            ref readonly var p = ref _particles[i];
            var age = p.Age;
            var size = p.StartSize * (_life.Size?.Evaluate(age) ?? 1);
            var color = p.StartColor * Color;
            if (_life.Color != null)
                color *= _life.Color.Evaluate(age);
            var (sin, cos) = MathF.SinCos(p.Rotation * MathF.PI / 180);
            context.Matrix = new Matrix3x2(cos, sin, -sin, cos, p.Position.X, p.Position.Y) * space;
            var area = new Rect(-size.X / 2, -size.Y / 2, size.X, size.Y);
            if (_sprite != null)
                context.Draw(_sprite, area, color);
            else
                context.Fill(area, color);
        }
    }
}
