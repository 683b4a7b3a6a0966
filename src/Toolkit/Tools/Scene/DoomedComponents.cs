using Engine;

namespace Varnholt.Tools;

/// <summary>Holds the components of one object that are to be destroyed, in the order in which they were doomed.</summary>
sealed class DoomedComponents
{
    public readonly HashSet<Component> Map = [];
    public readonly List<Component> Order = [];
}
