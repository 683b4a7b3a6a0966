namespace Game.Equipment;

/// <summary>A view with parts that differ from copy to copy.</summary>
public interface IRandomizedView
{
    IReadOnlyList<RandomViewElement> RandomElements { get; }
}
