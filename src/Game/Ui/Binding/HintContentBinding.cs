using Binding.Base;
using Core.Bindings.Components;
using Engine;

namespace Game.Ui;

/// <summary>What a task says when the player asks: a picture of it, which may be missing, and words.</summary>
public class LevelTaskHintProperty() : Property<(RectTransform? Content, LocalizedString Description)>;

/// <summary>Gives the info button on its object what it explains.</summary>
[Requires(typeof(InfoButton))]
public class HintContentBinding : BaseBinding<LevelTaskHintProperty>
{
    protected override void OnValueUpdated(bool instant)
    {
        var (content, description) = TypedProperty!.Value;
        Get<InfoButton>()!.Setup(content?.SceneObject, description);
    }
}
