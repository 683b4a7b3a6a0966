using Binding;

namespace Game.World;

/// <summary>Shows a restaurant in the strip above the planet.</summary>
public sealed class RestaurantPreview : BaseBindingBehaviourTarget
{
    public readonly BoolProperty IsLocked = new();
    public readonly CommandProperty Clicked = new();
}
