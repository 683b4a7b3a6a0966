/*
 * Tells the changes of a list by overriding the four methods into which Collection leads Add,
 * Insert, Remove, RemoveAt, the indexer and Clear. They change the list first, then tell their own
 * kind, then Changed, and last the count where it can differ. Move goes past them to Items, so
 * that it is told as one move and not as a removal and an addition.
 */
using System.Collections.ObjectModel;
using System.Reactive;

namespace Engine;

public readonly record struct ListAdd<T>(int Index, T Value);

public readonly record struct ListRemove<T>(int Index, T Value);

public readonly record struct ListReplace<T>(int Index, T Old, T New);

public readonly record struct ListMove<T>(int From, int To, T Value);

/// <summary>A list whose changes can be followed, each kind by itself. Clearing it is told as one reset.</summary>
public sealed class ReactiveList<T> : Collection<T>, IChanging
{
    readonly Emitter<ListAdd<T>> _adds = new();
    readonly Emitter<ListRemove<T>> _removes = new();
    readonly Emitter<ListReplace<T>> _replaces = new();
    readonly Emitter<ListMove<T>> _moves = new();
    readonly Emitter<Unit> _resets = new();
    readonly ReactiveValue<int> _count = new(0);
    Emitter<Unit>? _changed;

    public ReactiveList() { }

    public ReactiveList(IEnumerable<T> items)
    {
        // Add leads into InsertItem, so _count is right when the constructor ends.
        foreach (var item in items)
            Add(item);
    }

    public IObservable<ListAdd<T>> Added => _adds;
    public IObservable<ListRemove<T>> Removed => _removes;
    public IObservable<ListReplace<T>> Replaced => _replaces;
    public IObservable<ListMove<T>> Moved => _moves;
    public IObservable<Unit> Cleared => _resets;

    /// <summary>The count of the list. Observers get the present one at once, then every change.</summary>
    public IReadOnlyReactiveValue<int> CountValue => _count;

    IObservable<Unit> IChanging.Changed => _changed ??= new();

    public void Move(int from, int to)
    {
        // Read before the comparison, so that a bad index throws even if both are the same.
        var item = this[from];
        if (from == to)
            return;
        Items.RemoveAt(from);
        // The target counts in the list without the item: moving 0 to 2 in a, b, c first leaves b,
        // c and then gives b, c, a.
        Items.Insert(to, item);
        _moves.OnNext(new(from, to, item));
        _changed?.OnNext(Unit.Default);
    }

    protected override void InsertItem(int index, T item)
    {
        base.InsertItem(index, item);
        _adds.OnNext(new(index, item));
        _changed?.OnNext(Unit.Default);
        _count.Value = Count;
    }

    protected override void RemoveItem(int index)
    {
        // Read first, because the observers are told the item after it has gone.
        var item = this[index];
        base.RemoveItem(index);
        _removes.OnNext(new(index, item));
        _changed?.OnNext(Unit.Default);
        _count.Value = Count;
    }

    protected override void SetItem(int index, T item)
    {
        var old = this[index];
        base.SetItem(index, item);
        _replaces.OnNext(new(index, old, item));
        _changed?.OnNext(Unit.Default);
    }

    protected override void ClearItems()
    {
        // Clearing an empty list is told to nobody.
        if (Count == 0)
            return;
        base.ClearItems();
        _resets.OnNext(Unit.Default);
        _changed?.OnNext(Unit.Default);
        _count.Value = 0;
    }
}
