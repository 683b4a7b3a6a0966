using Core.Bindings.Components;

namespace Binding;

/// <summary>
/// The base of what shows one of several looks, each with a switch of its own. The one that was switched on last is
/// shown, and it stays while any other is on.
/// </summary>
public abstract class BoolsBinding<TLook> : BaseMultiBinding where TLook : class
{
    /// <summary>The look of each path.</summary>
    protected abstract TLook?[] Looks { get; }

    protected abstract TLook? AllFalseLook { get; }

    /// <summary>Shows a look; without one the picture or the text is hidden.</summary>
    protected abstract void Show(TLook? look);

    protected override void OnBound()
    {
        int on = Array.FindIndex(Properties, static property => property is BoolProperty { Value: true });
        Show(on < 0 ? AllFalseLook : LookAt(on));
    }

    protected override void OnValueChanged(IProperty property, int index)
    {
        if (property is BoolProperty { Value: true })
            Show(LookAt(index));
        else if (!Array.Exists(Properties, static other => other is BoolProperty { Value: true }))
            Show(AllFalseLook);
    }

    TLook? LookAt(int index) => index < Looks.Length ? Looks[index] : null;
}
