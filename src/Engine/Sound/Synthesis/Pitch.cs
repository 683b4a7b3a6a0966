namespace Engine.Synthesis;

/// <summary>Note names and MIDI numbers: C4 is 60, F#4 is 66, Bb3 is 58.</summary>
static class Pitch
{
    public static double Hz(double midi) => 440 * Math.Pow(2, (midi - 69) / 12);

    public static int Midi(string note)
    {
        int pitchClass = Class(note, out int used);
        return pitchClass + 12 * (int.Parse(note[used..]) + 1);
    }

    /// <summary>The tone without its octave, 0 for C to 11 for B, and the letters it took to say so.</summary>
    public static int Class(string name, out int used)
    {
        int pitchClass = name[0] switch
        {
            'C' => 0,
            'D' => 2,
            'E' => 4,
            'F' => 5,
            'G' => 7,
            'A' => 9,
            'B' => 11,
            _ => throw new FormatException($"'{name}' is no note"),
        };
        int shift = name.Length < 2 ? 0 : name[1] switch { '#' => 1, 'b' => -1, _ => 0 };
        used = shift == 0 ? 1 : 2;
        return pitchClass + shift;
    }
}
