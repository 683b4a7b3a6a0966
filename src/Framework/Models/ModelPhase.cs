namespace SVCore;

/// <summary>When a model comes to life; any number between these is as good.</summary>
public enum ModelPhase
{
    /// <summary>With the framework itself: what the start of the game already needs.</summary>
    Instant = 0,

    BeforeEngineStart = 100,

    AfterEngineStart = 200,
}

/// <summary>A model without it belongs to <see cref="ModelPhase.BeforeEngineStart"/>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ModelPhaseAttribute(ModelPhase phase) : Attribute
{
    public ModelPhase Phase { get; } = phase;
}
