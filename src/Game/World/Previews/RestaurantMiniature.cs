using Binding;

namespace Game.World;

/// <summary>Shows a restaurant on the planet.</summary>
public sealed class RestaurantMiniature : BaseBindingBehaviourTarget
{
    /// <summary>True while the restaurant is near the top of the planet, where it unfolds.</summary>
    public readonly BoolProperty IsVisible = new();

    public readonly BoolProperty IsLocked = new();
}
