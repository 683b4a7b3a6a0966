using Engine;

namespace Binding;

/// <summary>A choice of a drop-down. Derived types add what the choice stands for.</summary>
public class BaseDropdownElementData
{
    public readonly StringProperty Text;
    public readonly SpriteProperty Image;
    public readonly ColorProperty Color = new(Engine.Color.White);
    public readonly BoolProperty IsSelected = new();

    /// <summary>The name of the icon, which the view looks up when there is no image.</summary>
    public readonly StringProperty IconName;

    public BaseDropdownElementData(string text, Sprite? sprite = null)
    {
        Text = new(text);
        Image = new(sprite);
        IconName = new();
    }

    public BaseDropdownElementData(string text, string? iconName)
    {
        Text = new(text);
        Image = new();
        IconName = new(iconName);
    }
}
