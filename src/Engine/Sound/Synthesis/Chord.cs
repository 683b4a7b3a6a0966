using System.Diagnostics.CodeAnalysis;
using System.Linq;

namespace Engine.Synthesis;

/// <summary>A chord symbol: root, bass and the tones that an accompanist would play, 0 for C to 11 for B.</summary>
sealed record Chord(string Name, int Root, int Bass, int[] Tones)
{
    /// <summary>The tones of each kind of chord, in semitones above the root.</summary>
    static readonly Dictionary<string, int[]> Kinds = new()
    {
        [""] = [0, 4, 7],
        ["6"] = [0, 4, 7, 9],
        ["69"] = [4, 7, 9, 2],
        ["maj7"] = [0, 4, 7, 11],
        ["maj9"] = [4, 7, 11, 2],
        ["7"] = [0, 4, 7, 10],
        ["9"] = [4, 7, 10, 2],
        ["13"] = [4, 9, 10, 2],
        ["7b9"] = [4, 7, 10, 1],
        ["9sus"] = [5, 7, 10, 2],
        ["7#5"] = [0, 4, 8, 10],
        ["m"] = [0, 3, 7],
        ["m6"] = [0, 3, 7, 9],
        ["m7"] = [0, 3, 7, 10],
        ["m9"] = [3, 7, 10, 2],
        ["m7b5"] = [0, 3, 6, 10],
        ["o7"] = [0, 3, 6, 9],
    };

    public static bool TryParse(string name, [NotNullWhen(true)] out Chord? chord)
    {
        chord = null;
        string[] halves = name.Split('/');
        if (!IsTone(halves[0]) || !IsTone(halves[^1]))
            return false;
        int root = Pitch.Class(halves[0], out int used), bass = Pitch.Class(halves[^1], out _);
        if (!Kinds.TryGetValue(halves[0][used..], out int[]? kind))
            return false;
        chord = new Chord(name, root, bass, Array.ConvertAll(kind, step => (step + root) % 12));
        return true;
    }

    public bool Has(int semitonesOverRoot) => Tones.Contains((Root + semitonesOverRoot) % 12);

    /// <summary>The closed voicing in the range that moves least from the one before; empty when the range is too small.</summary>
    public int[] Voice(int[]? before, int low, int high)
    {
        int[] best = [];
        double least = double.MaxValue;
        for (int start = low; start <= high; start++)
        {
            if (!Tones.Contains(start % 12))
                continue;
            var voicing = new List<int>();
            for (int note = start; voicing.Count < Tones.Length; note++)
            {
                if (Tones.Contains(note % 12))
                    voicing.Add(note);
            }

            if (voicing[^1] > high)
                continue;
            double cost = Math.Abs(voicing.Average() - (low + high) / 2.0) * 0.6;
            if (before?.Length == voicing.Count)
                cost += voicing.Select((note, i) => Math.Abs(note - before[i])).Sum();
            if (cost < least)
                (least, best) = (cost, [.. voicing]);
        }

        return best;
    }

    static bool IsTone(string name) => name.Length > 0 && name[0] is >= 'A' and <= 'G';
}
