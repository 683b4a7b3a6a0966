namespace Tables;

/// <summary>Everything that is wrong with the tables. The build shows each at its line and then stops.</summary>
sealed class Mistakes
{
    readonly List<string> _found = [];

    public int Count => _found.Count;

    public void Add(string file, int line, string text) => _found.Add($"{file}({line}): error TABLE: {text}");

    public void Print()
    {
        foreach (var mistake in _found)
            Console.Error.WriteLine(mistake);
    }
}
