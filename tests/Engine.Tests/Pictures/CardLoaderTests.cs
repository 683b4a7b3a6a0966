namespace Engine.Tests.Pictures;

public sealed unsafe class CardLoaderTests
{
    // The first pictures are 3 x 2 and 1 x 3 pixels: what has no partner is left out or counts twice.
    [Theory]
    [InlineData(3, 2, new uint[] { 0xFF_00_40_10, 0xFF_00_40_30, 1, 0x01_00_40_10, 0x01_00_40_30, 1 }, new uint[] { 0x80_00_40_20 })]
    [InlineData(1, 3, new uint[] { 0xFF_FF_FF_FFu, 0, 7 }, new uint[] { 0x80_80_80_80 })]
    [InlineData(4, 2, new uint[] { 4, 4, 0xFF_00_00_00, 0xFF_00_00_00, 4, 4, 0xFF_00_00_00, 0xFF_00_00_00 }, new uint[] { 4, 0xFF_00_00_00 })]
    public void Smaller_copies_mix_each_colour_of_four_pixels(int width, int height, uint[] pixels, uint[] expected)
    {
        fixed (uint* first = pixels)
            Assert.Equal((Math.Max(width / 2, 1), Math.Max(height / 2, 1)), CardLoader.Halve(first, width, height));
        Assert.Equal(expected, pixels[..expected.Length]);
    }
}
