/*
 * Supplies the base class with the table of bits and colours and the default colour, and writes
 * the colour it passes to Apply onto the sprite renderer.
 */
using Engine;

namespace Binding;

/// <summary>Colours a picture in the world by the first bit of the number that fits.</summary>
[Requires(typeof(SpriteRenderer))]
public class SpriteRendererColorBitmaskBinding : BitmaskBinding<Color, SpriteRendererColorBitmaskBinding.BitmaskColorPair>
{
    [Authored]
    public sealed class BitmaskColorPair : IBitmaskPair
    {
        [Authored] Color _color = Color.White;
        [Authored] byte _bit = 0;
        [Authored] BitmaskBitState _state = BitmaskBitState.Set;

        public Color Value => _color;
        public byte Bit => _bit;
        public BitmaskBitState State => _state;
    }

    [Authored] Color _default = Color.White;
    [Authored] BitmaskColorPair[] _elements = [];

    protected override Color DefaultValue => _default;

    protected override IReadOnlyList<BitmaskColorPair> Elements => _elements;

    /// <summary>
    /// The result of Get is used without a null check, so the object must have the SpriteRenderer
    /// that the class requires.
    /// </summary>
    protected override void Apply(Color value) => Get<SpriteRenderer>()!.Color = value;
}
