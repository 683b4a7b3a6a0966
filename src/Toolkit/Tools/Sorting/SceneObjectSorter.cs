using Engine;
using Varnholt.Tools.Collections;

namespace Varnholt.Tools;

/// <summary>
/// Keeps the sortable objects below it in their order, the highest drawn last and thus on top. It sorts at most
/// once a frame, just before layout. Objects of equal order keep their places among each other.
/// </summary>
public sealed class SceneObjectSorter : Behaviour
{
    static readonly Comparison<ISortableSceneObject> _ascending = static (a, b) =>
        a.SortingOrder != b.SortingOrder
            ? a.SortingOrder.CompareTo(b.SortingOrder)
            : a.SortedPosition.CompareTo(b.SortedPosition);

    static readonly Comparison<ISortableSceneObject> _descending = static (a, b) => _ascending(b, a);

    /// <summary>Whether it sorts by itself when children come, go or move.</summary>
    [Authored] public bool AutoSort;

    readonly List<ISortableSceneObject> _list = new(16);
    bool _listDirty = true;
    bool _sortIsDirty = true;
    bool _sortingJobIsActive;

    /// <summary>Has the order restored before this frame is drawn.</summary>
    public void Sort() => _sortIsDirty = true;

    /// <summary>Sorts now if it is due.</summary>
    public void DoSortJob()
    {
        if (!_sortIsDirty)
            return;
        _sortIsDirty = false;
        Resort();
    }

    public void UpdateSortables()
    {
        _listDirty = false;
        _list.Clear();
        SceneObject.GetAllInChildren(includeInactive: true, _list);
    }

    public void Resort()
    {
        if (_listDirty)
            UpdateSortables();

        using var front = PooledList<ISortableSceneObject>.Rent(_list.Count);
        using var back = PooledList<ISortableSceneObject>.Rent(_list.Count);
        foreach (var sortable in _list)
        {
            if (!Alive.Check(sortable) || !sortable.SceneObject.ActiveSelf || sortable is ISortableSceneObjectIgnore)
                continue;
            if (sortable.SortingOrder > 0)
                front.Add(sortable);
            else if (sortable.SortingOrder < 0)
                back.Add(sortable);
        }
        front.Sort(_ascending);
        back.Sort(_descending);

        _sortingJobIsActive = true;
        try
        {
            foreach (var sortable in front)
                sortable.BringToFront();
            foreach (var sortable in back)
                sortable.SendToBack();
        }
        finally
        {
            _sortingJobIsActive = false;
        }
    }

    protected override void OnEnable() => SceneObjectSorterHelper.Sorters.Add(this);

    protected override void OnDisable() => SceneObjectSorterHelper.Sorters.Remove(this);

    protected override void OnChildrenChanged()
    {
        if (_sortingJobIsActive)
            return;
        _listDirty = true;
        if (AutoSort)
            _sortIsDirty = true;
    }
}
