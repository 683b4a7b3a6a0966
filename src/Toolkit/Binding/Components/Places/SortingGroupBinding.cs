using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Gives the group on its object its turn in drawing.</summary>
[Requires(typeof(SortingGroup))]
public class SortingGroupBinding : BaseBinding<IntProperty>
{
    /// <summary>Whether the number is added to the authored order.</summary>
    public bool CaptureOffset;

    SortingGroup _group = null!;
    int _offset;

    protected override void OnWake()
    {
        _group = Get<SortingGroup>()!;
        _offset = CaptureOffset ? _group.SortingOrder : 0;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) => _group.SortingOrder = TypedProperty!.Value + _offset;
}
