using Binding;

namespace DevTools.Gallery;

/// <summary>Gallery: a drop-down chooses what stands on a shelf that runs to the right.</summary>
public sealed class StorePage : BaseBindingBehaviourTarget
{
    const int Boxes = 600;

    sealed class Box : BaseListElementData
    {
        readonly StringProperty _picture = new();
        readonly IntProperty _price = new();

        public Box() { }

        public Box(string picture, int price)
        {
            _picture.Value = picture;
            _price.Value = price;
        }
    }

    /// <summary>A choice of the drop-down, with the pictures of what it puts on the shelf.</summary>
    sealed class Kind(string name, string icon, params string[] pictures) : BaseDropdownElementData(name, icon)
    {
        public IReadOnlyList<string> Pictures => pictures;
    }

    static readonly Kind[] _all =
    [
        new("Everything", "icon-shop",
            "waffle-1", "coffee-1", "juice-2", "waffle-3", "coffee-3", "juice-1", "waffle-2", "coffee-2", "juice-3"),
        new("Waffles", "waffle-1", "waffle-1", "waffle-2", "waffle-3"),
        new("Coffee", "coffee-2", "coffee-1", "coffee-2", "coffee-3"),
        new("Juices", "juice-3", "juice-1", "juice-2", "juice-3"),
    ];

    readonly DropdownListProperty<Kind> _kinds = new();
    readonly ListProperty<Box> _goods = new();
    readonly InstantFloatProperty _position = new();
    readonly StringProperty _message = new();

    protected override void OnWake()
    {
        _kinds.OnSelectionChanged += Show;
        _position.Subscribe(Number);
        _kinds.Set(_all, 0);
    }

    void Number(float position) => _message.Value = $"Shelf {1 + (int)(position * (Boxes / 2 - 1))} of {Boxes / 2}";

    void Show(Kind? kind)
    {
        var pictures = kind!.Pictures;
        _goods.Fill(Boxes, i => new Box(pictures[i % pictures.Count], 5 + i * 7 % 40));
        _position.SetInstant(0);
    }
}
