using Binding;
using Engine;

namespace Game.Ui;

/// <summary>Says over a piece of equipment when its turn comes.</summary>
public sealed class UIWaiterQueueElement : BaseBindingBehaviourTarget
{
    /// <summary>In the units of the interface. Markers over one place stand on each other.</summary>
    public Vector2 Size = new(60, 60);

    public readonly StringProperty Text = new("");
}
