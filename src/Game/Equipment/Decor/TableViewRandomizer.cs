namespace Game.Equipment;

/// <summary>Gives each copy of a view its own look.</summary>
public sealed class TableViewRandomizer
{
    public void RandomizeView(IRandomizedView view, int seed)
    {
        // The smallest number has no absolute value; without its sign it is as good as any.
        foreach (var element in view.RandomElements)
            element.Randomize(seed & int.MaxValue);
    }
}
