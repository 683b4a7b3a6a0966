using System.Globalization;
using System.Linq;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>
/// Mixes several kinds of rows in one list: an enum of the elements decides which template shows them. It stands beside
/// the list, which names it as its selector.
/// </summary>
public sealed class ListBindingPrefabSelector : Behaviour, IListElementSelector, IElementPool
{
    /// <summary>The list that the selector serves.</summary>
    public Component? Host;

    /// <summary>The field of the elements that holds the enum.</summary>
    public string SelectorProperty = "";

    /// <summary>The templates with their values. Given away when the component wakes.</summary>
    public List<SelectorNode>? Nodes = [];

    /// <summary>The template of elements that no node names. When it is missing, that of the first node is taken.</summary>
    public ListElementDescriptor? Default = new();

    readonly Dictionary<int, ListElementDescriptor> _descriptors = [];
    readonly Dictionary<int, BaseListElement> _sizeEvaluators = [];
    Dictionary<int, TemplateBasketPool<BaseListElement>>? _pools;
    TemplateBasketPool<BaseListElement>? _defaultPool;
    BaseListElement? _defaultSizeEvaluator;
    bool _isPrepared;

    /// <summary>All templates as authored, before the component wakes.</summary>
    internal IEnumerable<BaseListElement> Templates =>
        (Nodes ?? []).Select(static node => node.Descriptor.Prefab).Append(Default?.Prefab).OfType<BaseListElement>();

    protected override void OnWake() => Prepare();

    // Called by whoever comes first: the list may wake and ask before this component's turn.
    void Prepare()
    {
        if (_isPrepared)
            return;
        _isPrepared = true;
        foreach (var node in Nodes ?? [])
            AddNode(node);

        if (Default is { Prefab: null } && Nodes is [{ Descriptor: var first }, ..])
        {
            Default.Prefab = first.Prefab;
            Default.SizeEvaluatorMode = first.SizeEvaluatorMode;
            Default.Size = first.Size;
        }
        Nodes = null;
    }

    void AddNode(SelectorNode node)
    {
        var descriptor = node.Descriptor;
        _descriptors.Add(node.Element, descriptor);
        if (!descriptor.Prefab.IsAlive())
            return;
        if (descriptor.SizeEvaluatorMode == ElementSizeMode.FixedFromPrefab)
        {
            descriptor.SizeEvaluatorMode = ElementSizeMode.Fixed;
            descriptor.Size = SizeOf(descriptor.Prefab);
        }
        descriptor.Prefab.SwitchOffInScene();
    }

    public bool Accepts(IListElementSelectorHost host) => host is Component list && list.SceneObject == Host?.SceneObject;

    public ListElementDescriptor? GetDescriptor(BaseListElementData? data)
    {
        Prepare();
        return GetKey(data) is { } key && _descriptors.TryGetValue(key, out var descriptor) ? descriptor : Default;
    }

    int? GetKey(BaseListElementData? data)
    {
        if (SelectorProperty == "")
            return null;
        return BindingTargetFlatmap.GetProperty(data, SelectorProperty) is IEnumProperty property ? property.ToInt() : null;
    }

    public IElementPool CreatePool(Transform root)
    {
        Prepare();
        foreach (var view in _sizeEvaluators.Values.Append(_defaultSizeEvaluator))
            view?.SceneObject.Destroy();
        _sizeEvaluators.Clear();
        _pools = [];
        foreach (var (key, descriptor) in _descriptors)
            _pools.Add(key, new(root, descriptor.Prefab!, descriptor.PreallocatedPool));
        if (Default?.Prefab != null)
            _defaultPool = new(root, Default.Prefab, Default.PreallocatedPool);
        CreateSizeEvaluators(root.Parent);
        return this;
    }

    void CreateSizeEvaluators(Transform? place)
    {
        if (_defaultPool != null)
            _defaultSizeEvaluator = RentEvaluator(_defaultPool, place, "Default");
        foreach (var (key, pool) in _pools!)
        {
            if (_descriptors[key].SizeEvaluatorMode == ElementSizeMode.Auto)
                _sizeEvaluators.Add(key, RentEvaluator(pool, place, key.ToString(CultureInfo.InvariantCulture)));
        }
    }

    static BaseListElement RentEvaluator(TemplateBasketPool<BaseListElement> pool, Transform? place, string key)
    {
        var view = pool.Rent(place);
        view.SceneObject.Name = $"[{key}]SizeEvaluator";
        return view;
    }

    public BaseListElement? Rent(BaseListElementData data)
    {
        var pool = GetKey(data) is { } key && _pools!.TryGetValue(key, out var own) ? own : _defaultPool;
        if (pool == null)
            return null;
        var view = pool.Rent(null);
        view.GetOrAddComponent<PoolHolder>().Pool = pool;
        return view;
    }

    public void Return(EngineObject element)
    {
        if (element is BaseListElement view && view.Get<PoolHolder>() is { Pool: { } pool })
            pool.Return(view);
    }

    public (Vector2 Size, BaseListElement? View) Measure(BaseListElementData data)
    {
        var key = GetKey(data);
        var descriptor = key is { } k && _descriptors.TryGetValue(k, out var own) ? own : Default;
        if (descriptor is { SizeEvaluatorMode: ElementSizeMode.Fixed })
            return (descriptor.Size, null);
        var view = key is { } e && _sizeEvaluators.TryGetValue(e, out var evaluator) ? evaluator : _defaultSizeEvaluator;
        if (descriptor == null || view == null)
            return (data.Size, null);

        view.Fill(data);
        view.SceneObject.SetActive(true);
        if (view.Transform is RectTransform area)
            LayoutRebuild.Now(area);
        return (SizeOf(view), view);
    }

    public void EndMeasure()
    {
        _defaultSizeEvaluator?.SceneObject.SetActive(false);
        foreach (var view in _sizeEvaluators.Values)
            view.SceneObject.SetActive(false);
    }

    static Vector2 SizeOf(BaseListElement view) => view.Transform is RectTransform area ? area.GetSize() : default;

    /// <summary>Sits on a view and knows where it waits when it is not needed.</summary>
    public sealed class PoolHolder : Behaviour
    {
        public TemplateBasketPool<BaseListElement>? Pool;
    }

    /// <summary>The template for one value of the enum.</summary>
    [Authored]
    public class SelectorNode
    {
        public int Element;
        public ListElementDescriptor Descriptor = new();
    }
}
