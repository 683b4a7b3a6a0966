namespace SVCore;

/// <summary>When a model is made. Numbers between these are allowed too.</summary>
public enum ModelPhase
{
    /// <summary>The model is made together with the framework, because the start of the game needs it.</summary>
    Instant = 0,

    BeforeEngineStart = 100,

    AfterEngineStart = 200,
}

/// <summary>Tells when a model is made; usually that is <see cref="ModelPhase.BeforeEngineStart"/>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ModelPhaseAttribute(ModelPhase phase) : Attribute
{
    public ModelPhase Phase { get; } = phase;
}
