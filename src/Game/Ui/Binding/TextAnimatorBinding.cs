using Binding.Base;
using Core.Bindings.Components;

namespace Game.Ui;

public class TextAnimatorProperty(TextAnimator? startValue = null) : Property<TextAnimator?>(startValue);

/// <summary>Tells the property who reveals the text on its object, so that the window can wait for it or skip it.</summary>
public class TextAnimatorBinding : TellingBinding<TextAnimatorProperty, TextAnimator>
{
    protected override TextAnimator? Told => Get<TextAnimator>();
}
