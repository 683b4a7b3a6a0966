namespace Engine;

public enum TextWeight
{
    /// <summary>The game's own hand: for titles, buttons and figures.</summary>
    Display,

    /// <summary>The hand of the titles with a thinner pen: for whatever is read in lines.</summary>
    Body,

    /// <summary>Letters of others, for signs that the game's own hand lacks.</summary>
    ExtraBold,
}

/// <summary>The look of letters that many texts share: weight and outline. Content names its styles.</summary>
public sealed class TextStyle : Asset
{
    [Authored] TextWeight _weight;
    [Authored] Color _outlineColor = new Color32(0x4B, 0x23, 0x38, 255);
    [Authored] float _outlineWidth;

    /// <summary>White letters with a dark rim: for all that stands on pictures and buttons.</summary>
    public static readonly TextStyle Outlined = new() { Name = "outlined", _outlineWidth = 0.16f };

    /// <summary>Letters without a rim: for panels.</summary>
    public static readonly TextStyle Plain = new() { Name = "plain" };

    public TextWeight Weight { get => _weight; set => _weight = value; }

    public Color OutlineColor { get => _outlineColor; set => _outlineColor = value; }

    /// <summary>The width of the pen that draws the rim, as a part of the letters' size; half of it lies outside them.</summary>
    public float OutlineWidth { get => _outlineWidth; set => _outlineWidth = value; }
}
