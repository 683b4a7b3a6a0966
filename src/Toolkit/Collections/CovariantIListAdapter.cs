using System.Collections;

namespace Varnholt.Tools.Collections;

/// <summary>
/// Shows a list as a list of a base type without copying it. All changes reach the list; an item that is not of
/// the list's own type is refused.
/// </summary>
public sealed class CovariantIListAdapter<TBase, TDerived>(IList<TDerived> source) : IList<TBase>
    where TBase : class where TDerived : class, TBase
{
    public int Count => source.Count;

    public bool IsReadOnly => source.IsReadOnly;

    public TDerived this[int index]
    {
        get => source[index];
        set => source[index] = value;
    }

    TBase IList<TBase>.this[int index]
    {
        get => source[index];
        set => source[index] = (TDerived)value;
    }

    public void Add(TDerived item) => source.Add(item);

    public void Clear() => source.Clear();

    public bool Contains(TDerived item) => source.Contains(item);

    public int IndexOf(TDerived item) => source.IndexOf(item);

    public void Insert(int index, TDerived item) => source.Insert(index, item);

    public bool Remove(TDerived item) => source.Remove(item);

    public void RemoveAt(int index) => source.RemoveAt(index);

    void ICollection<TBase>.Add(TBase item) => source.Add((TDerived)item);

    bool ICollection<TBase>.Contains(TBase item) => source.Contains((TDerived)item);

    int IList<TBase>.IndexOf(TBase item) => source.IndexOf((TDerived)item);

    void IList<TBase>.Insert(int index, TBase item) => source.Insert(index, (TDerived)item);

    bool ICollection<TBase>.Remove(TBase item) => source.Remove((TDerived)item);

    public void CopyTo(TBase[] array, int arrayIndex)
    {
        foreach (var item in source)
            array[arrayIndex++] = item;
    }

    public IEnumerator<TDerived> GetEnumerator() => source.GetEnumerator();

    IEnumerator<TBase> IEnumerable<TBase>.GetEnumerator() => source.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
