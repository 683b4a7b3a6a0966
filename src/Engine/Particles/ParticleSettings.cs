namespace Engine;

/// <summary>What holds for a particle system as a whole. Pairs are lowest and highest: each particle gets its own value between.</summary>
[Authored]
public sealed class ParticleMain
{
    public float Duration = 5;
    public bool Loop = true;
    public bool PlayOnStart = true;

    /// <summary>Seconds before the first particle.</summary>
    public float StartDelay;

    public Vector2 StartLifetime = new(1);
    public Vector2 StartSpeed = new(1);

    /// <summary>The size in units. With <see cref="SeparateSizes"/> it is the width only.</summary>
    public Vector2 StartSize = new(1);

    public bool SeparateSizes;
    public Vector2 StartHeight = new(1);

    /// <summary>Factors of the start sizes; the second counts only with <see cref="SeparateSizes"/>.</summary>
    public float StartSizeXMultiplier = 1, StartSizeYMultiplier = 1;

    /// <summary>Degrees.</summary>
    public Vector2 StartRotation;

    public Color StartColor = Color.White;

    /// <summary>The end of a range of colours. When set, each particle starts with a colour of its own between the two.</summary>
    public Color? StartColorTo;

    /// <summary>Units per second, each second, downwards.</summary>
    public float Gravity;

    public int MostParticles = 1000;

    /// <summary>Whether the system goes on while the game is paused.</summary>
    public bool UseUnscaledTime;

    /// <summary>Whether particles stay behind when the system moves.</summary>
    public bool InWorldSpace;
}

[Authored]
public sealed class ParticleEmission
{
    public bool Enabled = true;

    /// <summary>Particles a second.</summary>
    public float Rate = 10;

    public float RateMultiplier = 1;

    public List<ParticleBurst> Bursts = [];
}

/// <summary>Many particles at once.</summary>
[Authored]
public sealed class ParticleBurst
{
    /// <summary>Seconds after the start of the system.</summary>
    public float Time;

    public int Count = 10;

    /// <summary>How often the burst comes; 0 is for ever.</summary>
    public int Cycles = 1;

    /// <summary>Seconds between two cycles.</summary>
    public float Interval = 0.01f;

    public float Probability = 1;
}

public enum ParticleShapeKind { Point, Circle, CircleEdge, Cone, Box }

/// <summary>Where particles are born, and which way they fly.</summary>
[Authored]
public sealed class ParticleShape
{
    public ParticleShapeKind Kind = ParticleShapeKind.Cone;
    public float Radius = 0.1f;

    /// <summary>Half the opening of a cone, in degrees. It opens upwards.</summary>
    public float Angle = 25;

    public Vector3 Scale = Vector3.One;
    public Vector2 Offset;

    /// <summary>Degrees.</summary>
    public float Rotation;
}

/// <summary>How particles change from birth to end. What is not given stays as it was.</summary>
[Authored]
public sealed class ParticleLife
{
    /// <summary>Added to the velocity, in units per second.</summary>
    public AnimationCurve? VelocityX, VelocityY;

    public float VelocityXMultiplier = 1, VelocityYMultiplier = 1;

    /// <summary>A factor of the start size.</summary>
    public AnimationCurve? Size;

    /// <summary>Multiplies the start colour.</summary>
    public Gradient? Color;

    /// <summary>Degrees per second, lowest and highest.</summary>
    public Vector2 Spin;

    /// <summary>How strongly air brakes: at 1 a third of the speed is left after a second, at 3 a twentieth.</summary>
    public float Drag;
}
