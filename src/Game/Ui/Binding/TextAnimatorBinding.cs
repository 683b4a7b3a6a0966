using Binding.Base;
using Game;

namespace Core.Bindings.Components;

public class TextAnimatorProperty(TextAnimator? startValue = null) : Property<TextAnimator?>(startValue);

/// <summary>Tells the property who reveals the text on its object, so that the window can wait for it or skip it.</summary>
public class TextAnimatorBinding : BaseBinding<TextAnimatorProperty>
{
    protected override void OnWake()
    {
        base.OnWake();
        if (TypedProperty is { } property)
            property.Value = Get<TextAnimator>();
    }
}
