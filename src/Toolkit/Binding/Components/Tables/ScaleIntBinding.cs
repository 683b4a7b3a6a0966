using Engine;

namespace Binding;

/// <summary>Scales its object as the number says; without a line for it, as it was authored.</summary>
public class ScaleIntBinding : IntBinding
{
    [Authored]
    public sealed class ScaleElement : ValueTableElement
    {
        [Authored] Vector3 _scale = Vector3.One;

        public Vector3 Scale => _scale;
    }

    [Authored] ScaleElement[] _elements = [];
    [Authored] bool _useBoundaryValues = false;

    Vector3 _default;

    protected override void OnWake()
    {
        _default = Transform.LocalScale;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (_elements.Length > 0)
            Transform.LocalScale = ValueTable.FindLast(_elements, IntValue, _useBoundaryValues)?.Scale ?? _default;
    }
}
