using System.Linq;
using Engine;

namespace Game.Config;

/// <summary>
/// The pictures of an item, one for each place where it can be seen. Each is loaded when somebody first asks for it.
/// Places without a picture of their own show the first one.
/// </summary>
[Authored]
public sealed class ItemViewReference
{
    static readonly Task<Sprite?> _nothing = Task.FromResult<Sprite?>(null);
    static readonly Vector2 _middle = new(0.5f, 0.5f), _foot = new(0.5f, 0), _side = new(1, 0.5f);

    public TypedViewReference[] References = [];

    readonly Dictionary<ItemViewKind, Task<Sprite?>> _loads = [];
    readonly List<AssetHandle<Sprite>> _handles = [];

    [Authored]
    public sealed class TypedViewReference
    {
        [Authored] ItemViewKind _type;
        [Authored] AssetReference<Sprite> _reference;

        public TypedViewReference() { }

        public TypedViewReference(ItemViewKind type, AssetReference<Sprite> reference) => (_type, _reference) = (type, reference);

        public ItemViewKind Type => _type;

        public AssetReference<Sprite> Reference => _reference;
    }

    /// <summary>Reads "StandingIdle items/coffee-1, GrabbedInUse items/coffee-1-sip".</summary>
    public static ItemViewReference Parse(string text) => new()
    {
        References = [.. text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Select(ParseOne)],
    };

    static TypedViewReference ParseOne(string text)
    {
        if (text.Split(' ', 2) is [var kind, var address] && Enum.TryParse<ItemViewKind>(kind, out var type))
            return new(type, new(address));
        throw new FormatException($"\"{text}\" is no kind of view with a picture, such as \"StandingIdle items/coffee-1\"");
    }

    public Task<Sprite?> LoadView(ItemViewKind kind)
    {
        if (References.Length == 0)
            return _nothing;
        if (_loads.TryGetValue(kind, out var known))
            return known;
        var own = Array.Find(References, r => r.Type == kind);
        var view = own != null ? Load(own) : Derive(LoadView(References[0].Type), kind);
        _loads[kind] = view;
        return view;
    }

    public void Release()
    {
        foreach (var handle in _handles)
            handle.Release();
        _handles.Clear();
        _loads.Clear();
    }

    Task<Sprite?> Load(TypedViewReference reference)
    {
        var handle = reference.Reference.LoadAsync();
        _handles.Add(handle);
        return handle.Task;
    }

    static async Task<Sprite?> Derive(Task<Sprite?> first, ItemViewKind kind)
    {
        var pivot = kind switch
        {
            ItemViewKind.SmallIcon or ItemViewKind.LargeIcon => _middle,
            ItemViewKind.StandingIdle or ItemViewKind.StandingInUse => _foot,
            ItemViewKind.GrabbedIdle or ItemViewKind.GrabbedInUse => _side,
            _ => throw new ArgumentOutOfRangeException("viewTypeEnum", kind, null),
        };
        var sprite = await first;
        await Wait.NextFrame();
        return sprite?.WithPivot(pivot);
    }
}
