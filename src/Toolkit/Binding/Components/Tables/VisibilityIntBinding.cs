using Engine;

namespace Binding;

/// <summary>Shows the object that belongs to the number and hides the others. A number without one changes nothing.</summary>
public class VisibilityIntBinding : IntBinding
{
    [Authored]
    public sealed class Element : ValueTableElement
    {
        [Authored] SceneObject? _object = null;

        public SceneObject? Object => _object;
    }

    [Authored] Element[] _elements = [];
    [Authored] bool _useBoundaryValues = false;

    protected override void OnValueUpdated(bool instant)
    {
        if (ValueTable.Find(_elements, IntValue, _useBoundaryValues) is not { } chosen)
            return;
        foreach (var element in _elements)
            element.Object?.SetActive(element == chosen);
    }
}
