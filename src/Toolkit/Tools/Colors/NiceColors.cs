using Engine;

namespace Varnholt.Tools;

/// <summary>Colours that go well together.</summary>
public static class NiceColors
{
    static readonly string[] Palette =
    [
        "dddcd2", "4f4f65", "787bd3", "310e0f", "f7484e", "747752", "e8eea4", "233032", "b1f4fa", "5c4026",
        "b96c26", "344613", "ead340", "1a2b34", "355668", "7a3a57", "df1b73", "47353f", "edb1d3", "363632",
        "b6b7a7", "412201", "d97205", "3b3044", "776188", "0f192b", "4d7ed8", "353315",
    ];

    static List<Color>? _colors;

    public static readonly Color Green = GetColor("6d8d7a");
    public static readonly Color Red = GetColor("e44132");
    public static readonly Color Blue = GetColor("0099cc");

    public static List<Color> Colors => _colors ??= [.. Array.ConvertAll(Palette, GetColor)];

    public static Color GetColor(string hexa) =>
        Color.TryParse(hexa, out var color) ? color : throw new FormatException("Invalid hexa color " + hexa);
}
