using System.Collections;
using System.Linq;
using System.Reactive.Disposables;
using Binding.Base;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace Binding;

/// <summary>
/// A list that windows follow element by element. It passes on the clicks of all its elements. A listener that fails
/// is logged and changes nothing for the list.
/// </summary>
public class ListProperty<T> : Property<IEnumerable<T>>, IListProperty<T>, IList<T>, ICountOfListProperty
    where T : BaseListElementData, new()
{
    readonly List<T> _elementsData = [];
    readonly Action<BaseListElementData> _clickHandler;

    public ListProperty() : base(null!)
    {
        StoredValue = _elementsData;
        _clickHandler = ClickHandler;
    }

    public event Action<BaseListElementData>? OnElementAdded;

    public event Action<int, BaseListElementData>? OnElementInserted;

    public event Action<int>? OnElementRemoved;

    public event Action<int, float, EaseType>? OnScrollToElement;

    public event Action<int, BaseListElementData>? OnElementChanged;

    public event Action<int, int>? OnElementMoved;

    public event Action<bool>? OnChangeValueProcess;

    public event Action? OnFullReorder;

    /// <summary>Tells the clicked element, or none when it is of a foreign type.</summary>
    public event Action<BaseListElementData?>? OnClick;

    public event Action? OnClear;

    public event Action? OnCountChanged;

    public IDisposable Follow(ListFollower follower)
    {
        OnElementAdded += follower.Added;
        OnElementInserted += follower.Inserted;
        OnElementRemoved += follower.Removed;
        OnElementChanged += follower.Changed;
        OnElementMoved += follower.Moved;
        OnFullReorder += follower.Reordered;
        OnClear += follower.Cleared;
        OnScrollToElement += follower.ScrolledTo;
        return Disposable.Create(() =>
        {
            OnElementAdded -= follower.Added;
            OnElementInserted -= follower.Inserted;
            OnElementRemoved -= follower.Removed;
            OnElementChanged -= follower.Changed;
            OnElementMoved -= follower.Moved;
            OnFullReorder -= follower.Reordered;
            OnClear -= follower.Cleared;
            OnScrollToElement -= follower.ScrolledTo;
        });
    }

    public int Count => _elementsData.Count;

    public int Version { get; private set; }

    public bool IsReadOnly => false;

    /// <summary>The element at a place. Reading beyond the ends gives nothing, and writing there does nothing.</summary>
    public T this[int index]
    {
        get => IsValid(index) ? _elementsData[index] : null!;
        set
        {
            if (IsValid(index))
                ChangeElement(index, value);
        }
    }

    /// <summary>The list itself, not a copy.</summary>
    public override IEnumerable<T> GetValue() => _elementsData;

    /// <summary>
    /// Brings the list to these elements. Those that stay in their place are not touched, so a view model may pass a
    /// whole new list at every turn. From or to an empty list the value changes as a whole.
    /// </summary>
    public override void SetValue(IEnumerable<T>? elements, bool instant)
    {
        T[] value = elements?.ToArray() ?? [];
        if (_elementsData.Count == 0 || value.Length == 0)
        {
            ClearElements();
            foreach (var data in value)
                Append(data);
            ValueChanged(instant);
            return;
        }

        OnChangeValueProcess.TryCatchCall(true);
        for (int i = 0; i < value.Length; i++)
        {
            if (i < _elementsData.Count)
                ChangeElement(i, value[i]);
            else
                InsertElement(_elementsData.Count, value[i]);
        }
        while (_elementsData.Count > value.Length)
            RemoveElementAt(value.Length);
        OnChangeValueProcess.TryCatchCall(false);
    }

    /// <summary>Fills the list anew with so many elements.</summary>
    public void Fill(int count, Func<T> constructor) => Fill(count, _ => constructor());

    /// <inheritdoc cref="Fill(int, Func{T})"/>
    public void Fill(int count, Func<int, T> constructor)
    {
        ClearElements();
        for (int i = 0; i < count; i++)
            Append(constructor(i));
        ValueChanged(true);
    }

    public void Add(T data)
    {
        Append(data);
        AnnounceAdded(data);
    }

    public T Add()
    {
        var data = AllocateNew();
        AnnounceAdded(data);
        return data;
    }

    public T AllocateNew()
    {
        var data = new T();
        Append(data);
        return data;
    }

    void Append(T data)
    {
        Version++;
        _elementsData.Add(data);
        Hook(data);
    }

    void AnnounceAdded(T data)
    {
        OnElementAdded.TryCatchCall(data);
        OnCountChanged.TryCatchCall();
    }

    public void Insert(int index, T data) => InsertElement(index, data);

    void InsertElement(int index, T data)
    {
        _elementsData.Insert(index, data);
        Version++;
        Hook(data);
        OnElementInserted.TryCatchCall(index, data);
        OnCountChanged.TryCatchCall();
    }

    public bool Remove(T data)
    {
        int index = _elementsData.IndexOf(data);
        if (index < 0)
            return false;
        RemoveElementAt(index);
        return true;
    }

    public void RemoveAt(int index)
    {
        if (IsValid(index))
            RemoveElementAt(index);
    }

    public void RemoveAll(Predicate<T> predicate)
    {
        var refused = new List<(int Index, T Data)>();
        for (int i = 0; i < _elementsData.Count; i++)
        {
            if (predicate(_elementsData[i]))
                refused.Add((i, _elementsData[i]));
        }
        for (int i = refused.Count - 1; i >= 0; i--)
        {
            int index = Locate(refused[i].Data, refused[i].Index);
            if (index >= 0)
                RemoveElementAt(index);
        }
    }

    void RemoveElementAt(int index)
    {
        var data = _elementsData[index];
        Release(data);
        index = Locate(data, index);
        if (index < 0)
            return;
        _elementsData.RemoveAt(index);
        Version++;
        OnElementRemoved.TryCatchCall(index);
        OnCountChanged.TryCatchCall();
    }

    /// <summary>Where an element is now: whoever was told of it may have moved it, or taken it out himself.</summary>
    int Locate(T data, int index)
    {
        if (IsValid(index) && ReferenceEquals(_elementsData[index], data))
            return index;
        return _elementsData.FindIndex(other => ReferenceEquals(other, data));
    }

    public void Clear()
    {
        if (_elementsData.Count == 0)
            return;
        ClearElements();
        ValueChanged(true);
    }

    void ClearElements()
    {
        for (int i = 0; i < _elementsData.Count; i++)
            Release(_elementsData[i]);
        _elementsData.Clear();
        Version++;
        OnClear.TryCatchCall();
        OnCountChanged.TryCatchCall();
    }

    void ChangeElement(int index, T data)
    {
        var old = _elementsData[index];
        if (ReferenceEquals(old, data))
            return;
        _elementsData[index] = data;
        Version++;
        Release(old);
        Hook(data);
        OnElementChanged.TryCatchCall(index, data);
    }

    /// <summary>Tells views that an element looks different now without being another one.</summary>
    public void MarkElementChanged(int index)
    {
        if (!IsValid(index))
            return;
        Version++;
        OnElementChanged.TryCatchCall(index, _elementsData[index]);
    }

    public void Move(int index, int position)
    {
        if (!IsValid(index) || !IsValid(position))
            return;
        var data = _elementsData[index];
        _elementsData.RemoveAt(index);
        _elementsData.Insert(position, data);
        Version++;
        OnElementMoved.TryCatchCall(index, position);
    }

    public void Move(T data, int position) => Move(_elementsData.IndexOf(data), position);

    void IListProperty<T>.Move(BaseListElementData data, int position) =>
        Move(_elementsData.FindIndex(element => ReferenceEquals(element, data)), position);

    /// <summary>Sorts the elements by their own order. Equal ones keep theirs.</summary>
    public void Sort() => Sort(static (a, b) => a.CompareTo(b));

    /// <inheritdoc cref="Sort()"/>
    public void Sort(Comparison<T> comparison)
    {
        T[] sorted = [.. _elementsData.OrderBy(static data => data, Comparer<T>.Create(comparison))];
        for (int i = 0; i < sorted.Length; i++)
            _elementsData[i] = sorted[i];
        Version++;
        OnFullReorder.TryCatchCall();
    }

    /// <summary>Asks views to scroll to an element.</summary>
    /// <param name="time">Seconds; negative ones leave it to the view, 0 jumps.</param>
    public void ScrollTo(int index, float time = -1, EaseType ease = EaseType.Unknown) =>
        OnScrollToElement.TryCatchCall(index, time, ease);

    /// <inheritdoc cref="ScrollTo(int, float, EaseType)"/>
    public void ScrollTo(T data, float time = -1, EaseType ease = EaseType.Unknown)
    {
        int index = _elementsData.IndexOf(data);
        if (index >= 0)
            ScrollTo(index, time, ease);
    }

    /// <summary>Adds or removes elements at the end until there are so many.</summary>
    /// <param name="onClick">Told about clicks on those that are added.</param>
    public void AddOrRemoveDiff(int count, Action<BaseListElementData>? onClick = null)
    {
        for (int missing = count - _elementsData.Count; missing > 0; missing--)
        {
            var data = Add();
            if (onClick != null)
                data.OnClick += onClick;
        }
        for (int i = _elementsData.Count - 1; i >= count; i--)
            RemoveAt(i);
    }

    public T? Find(Predicate<T> predicate) => _elementsData.Find(predicate);

    public List<T> FindAll(Predicate<T> predicate) => _elementsData.FindAll(predicate);

    public bool Exists(Predicate<T> predicate) => _elementsData.Exists(predicate);

    public int IndexOf(T data) => _elementsData.IndexOf(data);

    public int IndexOf(Predicate<T> predicate) => _elementsData.FindIndex(predicate);

    public bool Contains(T data) => _elementsData.Contains(data);

    public void CopyTo(T[] array, int arrayIndex) => _elementsData.CopyTo(array, arrayIndex);

    public List<T>.Enumerator GetEnumerator() => _elementsData.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => _elementsData.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => _elementsData.GetEnumerator();

    bool IsValid(int index) => index >= 0 && index < _elementsData.Count;

    void Hook(T data) => data.OnClick += _clickHandler;

    void Release(T data)
    {
        data.OnClick -= _clickHandler;
        data.OnRemoved();
    }

    void ClickHandler(BaseListElementData data) => OnClick.TryCatchCall(data as T);
}
