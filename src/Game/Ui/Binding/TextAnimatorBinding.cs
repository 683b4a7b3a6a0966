using Binding.Base;
using Core.Bindings.Components;
using Game;

namespace Game.Ui;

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
