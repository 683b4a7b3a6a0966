using Binding;

namespace DevTools.Gallery;

/// <summary>Gallery: rows that can be dragged to other places.</summary>
public sealed class DishesPage : BaseBindingBehaviourTarget
{
    sealed class Dish : BaseListElementData
    {
        readonly IntProperty _place = new();
        readonly StringProperty _picture = new();
        readonly StringProperty _name = new();
        readonly IntProperty _price = new();

        public Dish() { }

        public Dish(string name, string picture, int price)
        {
            _name.Value = name;
            _picture.Value = picture;
            _price.Value = price;
        }

        public string? Name => _name.Value;

        public int Place { set => _place.Value = value; }
    }

    readonly ListProperty<Dish> _dishes = new();
    readonly StringProperty _message = new("Hold a dish and drag it to its place.");

    protected override void OnWake()
    {
        _dishes.Value =
        [
            new("Plain waffle", "waffle-1", 8),
            new("Waffle with berries", "waffle-2", 14),
            new("Waffle royal", "waffle-3", 22),
            new("Coffee", "coffee-1", 5),
            new("Cappuccino", "coffee-2", 9),
            new("Coffee with cream", "coffee-3", 12),
            new("Orange juice", "juice-1", 6),
            new("Berry juice", "juice-2", 10),
        ];
        Number();
        _dishes.OnElementMoved += (_, to) =>
        {
            Number();
            _message.Value = $"{_dishes[to].Name} is now number {to + 1}.";
        };
    }

    void Number()
    {
        for (int i = 0; i < _dishes.Count; i++)
            _dishes[i].Place = i + 1;
    }
}
