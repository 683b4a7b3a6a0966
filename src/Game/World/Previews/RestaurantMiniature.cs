using Binding;

namespace Game.World;

/// <summary>A restaurant on the planet.</summary>
public sealed class RestaurantMiniature : BaseBindingBehaviourTarget
{
    /// <summary>It has come to the top, and unfolds.</summary>
    public readonly BoolProperty IsVisible = new();

    public readonly BoolProperty IsLocked = new();
}
