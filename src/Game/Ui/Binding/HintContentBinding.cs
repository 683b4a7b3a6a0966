using Binding.Base;
using Core.Bindings.Components;
using Engine;

namespace Game.Ui;

/// <summary>What a task says when the player asks: a picture of it, which may be missing, and words.</summary>
public class LevelTaskHintProperty() : Property<(RectTransform? Content, LocalizedString Description)>;

/// <summary>A button that explains something.</summary>
public interface IHintButton
{
    /// <param name="content">A template to show; without one there is nothing to explain.</param>
    void Setup(RectTransform? content, LocalizedString description);
}

/// <summary>Gives the hint button on its object what it explains.</summary>
public class HintContentBinding : BaseBinding<LevelTaskHintProperty>
{
    protected override void OnValueUpdated(bool instant)
    {
        var (content, description) = TypedProperty!.Value;
        Get<IHintButton>()?.Setup(content, description);
    }
}
