namespace Varnholt.Tools;

/// <summary>A list that removes an element at once by moving the last one into its place.</summary>
public class ListWithSwapRemove<T> : List<T>
{
    public ListWithSwapRemove() { }

    public ListWithSwapRemove(int capacity) : base(capacity) { }

    public ListWithSwapRemove(IEnumerable<T> ts) : base(ts) { }

    public void RemoveBySwapAt(int index)
    {
        int last = Count - 1;
        if (index != last)
            this[index] = this[last];
        RemoveAt(last);
    }

    /// <summary>Removes the first element equal to the item, if there is one.</summary>
    public void RemoveBySwap(T item)
    {
        int index = IndexOf(item);
        if (index >= 0)
            RemoveBySwapAt(index);
    }
}
