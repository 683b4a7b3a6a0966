using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>
/// Fills the drop-down beside it with the choices of a <see cref="DropdownListProperty{T}"/>, and passes on what the player chooses.
/// </summary>
public class DropdownBinding : BaseBinding<IDropdownProperty<BaseDropdownElementData>>
{
    /// <summary>The folders in which the icons of choices without an image are looked up.</summary>
    public SpriteAtlas[] Atlases = [];

    Dropdown _dropdown = null!;

    protected override void OnWake()
    {
        _dropdown = Get<Dropdown>()!;
        base.OnWake();
    }

    public override void Bind(bool withTarget)
    {
        if (TypedProperty is not { } property)
            return;
        property.OnSelectionIndexChanged += SetSelected;
        property.OnElementsChanged += RefreshElements;
        if (withTarget && Target != null)
            Target.OnForceUpdateProperties += OnForceUpdate;
        RefreshElements();
        SetSelected(property.Selected);
    }

    public override void Unbind(bool withTarget)
    {
        if (TypedProperty is not { } property)
            return;
        property.OnSelectionIndexChanged -= SetSelected;
        property.OnElementsChanged -= RefreshElements;
        if (withTarget && Target != null)
            Target.OnForceUpdateProperties -= OnForceUpdate;
    }

    void RefreshElements()
    {
        var options = new List<DropdownOption>();
        foreach (var data in TypedProperty!.Value)
        {
            var image = data.Image.Value ?? Atlases.FindSprite(data.IconName.Value);
            options.Add(new(data.Text.Value ?? "", image) { Color = data.Color.Value });
        }
        _dropdown.Options = options;
        _dropdown.Changed.RemoveAll();
        _dropdown.Changed.Add(OnDropdownChanged);
    }

    // The control always shows one of its options. That is no choice of the player when none is selected.
    void SetSelected(int index) => _dropdown.SetWithoutSignal(index);

    void OnDropdownChanged(int index) => TypedProperty!.Selected = index;
}
