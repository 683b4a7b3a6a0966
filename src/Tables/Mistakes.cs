namespace Tables;

/// <summary>All mistakes in the tables. The build shows each at its line and then stops.</summary>
sealed class Mistakes
{
    /// <param name="Column">The column, counted from 1 like the line; 0 when the whole line is meant.</param>
    public sealed record Mistake(string File, int Line, int Column, string Text)
    {
        public override string ToString() => $"{File}({Line}{(Column > 0 ? $",{Column}" : "")}): error TABLE: {Text}";
    }

    readonly List<Mistake> _found = [];

    public IReadOnlyList<Mistake> Found => _found;

    public int Count => _found.Count;

    public void Add(string file, int line, string text, int column = 0) => _found.Add(new(file, line, column, text));

    public void Print()
    {
        foreach (var mistake in _found)
            Console.Error.WriteLine(mistake);
    }
}
