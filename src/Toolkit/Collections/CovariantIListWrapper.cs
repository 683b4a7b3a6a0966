using System.Collections;
using Varnholt.Tools.ArrayExtensions;

namespace Varnholt.Tools.Collections;

/// <summary>
/// Shows an array as a list of a base type without copying it. Items can be replaced by others of the array's
/// own type; the length cannot change.
/// </summary>
public sealed class CovariantIListWrapper<TBase, TDerived>(TDerived[] source) : IList<TBase>
    where TBase : class where TDerived : class, TBase
{
    public int Count => source.Length;

    public bool IsReadOnly => false;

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

    public bool Contains(TDerived item) => source.Contains(item);

    public int IndexOf(TDerived item) => source.FindFirst(item);

    bool ICollection<TBase>.Contains(TBase item) => Contains((TDerived)item);

    int IList<TBase>.IndexOf(TBase item) => IndexOf((TDerived)item);

    void ICollection<TBase>.Add(TBase item) => throw NotAllowed("Add");

    void ICollection<TBase>.Clear() => throw NotAllowed("Clear");

    void IList<TBase>.Insert(int index, TBase item) => throw NotAllowed("Insert");

    bool ICollection<TBase>.Remove(TBase item) => throw NotAllowed("Remove");

    void IList<TBase>.RemoveAt(int index) => throw NotAllowed("RemoveAt");

    public void CopyTo(TBase[] array, int arrayIndex)
    {
        for (int i = 0; i < source.Length; i++)
            array[arrayIndex + i] = source[i];
    }

    public IEnumerator<TDerived> GetEnumerator()
    {
        for (int i = 0; i < source.Length; i++)
            yield return source[i];
    }

    IEnumerator<TBase> IEnumerable<TBase>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    static NotSupportedException NotAllowed(string operation) => new($"CovariantIListWrapper> {operation} not allowed");
}
