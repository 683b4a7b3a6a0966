/*
 * Checks how bindings find their property or method by path in the targets above them, and how
 * they follow it until they are destroyed. Most tests build the tree Window/List/Item, put targets
 * on the upper objects, and use Put to add a binding to the item with its path already set. The
 * small binding classes write down each call they receive, so a test compares the whole history
 * and notices a missing call as well as a surplus one. Replacing a property object in a target
 * reaches the bindings only through ForceUpdateProperties.
 */
using System.Linq;
using Binding;
using Binding.Base;
using Core.Bindings.Components;
using Engine;

namespace Toolkit.Tests.Bindings;

public class BaseBindingTests : ToolkitTest
{
    class Shop : BaseBindingBehaviourTarget
    {
        /// <summary>
        /// Declared by the interface and nullable, so that a test can empty it and make the search
        /// go on to another target.
        /// </summary>
        public IProperty? Price = new IntProperty(1);
        public IntProperty? Coins = new(10);
        public BoolProperty? Open = new();
        public CommandProperty Buy = new();
        public int Clicks;

        public void Click() => Clicks++;
    }

    /// <summary>Only asked when it stands first on its object.</summary>
    class Sign : BaseBindingBehaviourTarget
    {
        public StringProperty Price = new("free");
    }

    class Label : BaseBinding
    {
        public readonly List<string> Shown = [];

        /// <summary>
        /// Records the property's text and whether the update was instant, for example "10 now".
        /// </summary>
        protected override void OnValueUpdated(bool instant) => Shown.Add($"{Property} {(instant ? "now" : "soon")}");
    }

    class NumberLabel : BaseBinding<IntProperty>
    {
        public readonly List<int> Shown = [];

        /// <summary>
        /// A -1 in the list would mean that the update came without a typed property.
        /// </summary>
        protected override void OnValueUpdated(bool instant) => Shown.Add(TypedProperty?.Value ?? -1);
    }

    class Lights : BaseMultiBinding
    {
        public readonly List<string> Shown = [];
        /// <summary>
        /// Counts the bindings made, which can happen again without any value being reported.
        /// </summary>
        public int Bound;
        public IBindingTarget? Last => Target;

        protected override void OnBound() => Bound++;

        protected override void OnValueChanged(IProperty property, int index) => Shown.Add($"{index}:{property}");
    }

    /// <summary>Window/List/Item, all active.</summary>
    static (SceneObject Window, SceneObject List, SceneObject Item) Tree()
    {
        var window = new SceneObject("Window");
        var list = new SceneObject("List", window.Transform);
        return (window, list, new SceneObject("Item", list.Transform));
    }

    /// <summary>Components wake when added, so fields are set while the object is off.</summary>
    static T Put<T>(SceneObject place, Action<T> setUp) where T : Component
    {
        // The path has to be there before the component wakes, because binding happens then.
        place.SetActive(false);
        var component = place.Add<T>();
        setUp(component);
        place.SetActive(true);
        return component;
    }

    [Fact]
    public void A_binding_shows_the_value_at_once_and_then_every_change()
    {
        var (window, _, item) = Tree();
        var shop = window.Add<Shop>();
        var label = Put<Label>(item, l => l.Path = "Coins");

        // A plain assignment arrives as not instant, SetValue with true as instant; the first
        // entry comes from binding itself and is instant too.
        shop.Coins!.Value = 11;
        shop.Coins.SetValue(12, true);
        Assert.Equal(["10 now", "11 soon", "12 now"], label.Shown);

        label.DestroyNow();
        shop.Coins.Value = 13;
        Assert.Equal(3, label.Shown.Count);
    }

    [Fact]
    public void The_nearest_target_with_a_fitting_property_answers()
    {
        var (window, list, item) = Tree();
        var shop = window.Add<Shop>();
        list.Add<Sign>();
        list.Add<Shop>();

        // Label takes any kind of property and so stops at the sign's text. NumberLabel needs an
        // IntProperty and passes the sign by.
        Assert.Equal(["free now"], Put<Label>(item, l => l.Path = "Price").Shown);
        Assert.Equal([1], Put<NumberLabel>(item, l => l.Path = "Price").Shown);

        // Both shops held 1 before, which did not tell them apart. With the nearer one emptied and
        // the farther one at 2, the result shows that the search climbs to the window.
        list.Get<Shop>()!.Price = null;
        shop.Price = new IntProperty(2);
        Assert.Equal([2], Put<NumberLabel>(item, l => l.Path = "Price").Shown);
    }

    [Fact]
    public void A_command_is_shown_only_when_it_happens()
    {
        var (window, _, item) = Tree();
        var shop = window.Add<Shop>();
        var label = Put<Label>(item, l => l.Path = "Buy");
        // A forced update refreshes values, but a command has none to show, so the label stays
        // empty until Invoke.
        shop.ForceUpdateProperties();
        Assert.Empty(label.Shown);
        shop.Buy.Invoke();
        Assert.Single(label.Shown);
        Assert.EndsWith("now", label.Shown[0]);
    }

    [Theory]
    [InlineData("")]
    [InlineData("Prize")]
    public void A_path_that_names_nothing_is_logged_once_with_its_place(string path)
    {
        var (window, _, item) = Tree();
        window.Add<Shop>();
        var label = Put<Label>(item, l => l.Path = path);
        // Waking a second time must not repeat the message; the assertion expects exactly one
        // text.
        item.SetActive(false);
        item.SetActive(true);

        Assert.Null(label.Property);
        Assert.Equal([$"[Binding] BindingTarget \"Label\" by path \"{path}\" \nTransform: \"Window/List/Item\""], Texts);
    }

    [Fact]
    public void When_a_target_replaces_its_properties_bindings_follow_the_new_ones()
    {
        var (window, _, item) = Tree();
        var shop = window.Add<Shop>();
        var label = Put<Label>(item, l => l.Path = "Coins");
        var old = shop.Coins!;

        // The label still listens to the old object until the forced update. Afterwards 99 in the
        // old one goes unnoticed and the new 20 is shown.
        shop.Coins = new(20);
        shop.ForceUpdateProperties();
        old.Value = 99;
        Assert.Equal(["10 now", "20 now"], label.Shown);

        shop.Coins = null;
        // Once an update finds the field empty, the label lets go for good: putting a property
        // back and updating again adds nothing to the two entries.
        shop.ForceUpdateProperties();
        shop.Coins = old;
        shop.ForceUpdateProperties();
        old.Value = 98;
        Assert.Equal(2, label.Shown.Count);
        item.DestroyNow();
        // Passes if the target copes with a binding that is already gone.
        shop.ForceUpdateProperties();
    }

    [Fact]
    public void A_binding_destroyed_by_a_change_does_not_show_it()
    {
        var (window, _, item) = Tree();
        var shop = window.Add<Shop>();
        // Attached before the label binds, so the item is destroyed while the change to 11 is
        // still being reported.
        shop.Coins!.OnValueChanged += _ => item.DestroyNow();
        var label = Put<Label>(item, l => l.Path = "Coins");
        shop.Coins.Value = 11;
        Assert.Equal(["10 now"], label.Shown);
    }

    [Fact]
    public void Several_paths_are_bound_to_the_nearest_targets_that_have_them()
    {
        var (window, list, item) = Tree();
        var shop = window.Add<Shop>();
        var sign = list.Add<Sign>();
        list.Add<Shop>();   // second on its object: never asked
        // Coins and Buy come from the window's shop, Price from the sign. The recorded number is
        // the position in Paths, and Buy adds no entry because it is a command that was not
        // invoked.
        var lights = Put<Lights>(item, l => l.Paths = ["Coins", "Price", "Buy"]);

        Assert.Same(shop, lights.Last);
        Assert.Equal(["0:10", "1:free"], lights.Shown);
        lights.Shown.Clear();

        shop.Coins!.SetValue(3, true);
        sign.Price.Value = "dear";
        Assert.Equal(["0:3", "1:dear"], lights.Shown);
        lights.Shown.Clear();

        shop.Coins = new(5);
        shop.ForceUpdateProperties();
        // Rebinding after a replacement calls OnBound a second time but reports no value; only the
        // later change to 6 is shown.
        Assert.Empty(lights.Shown);
        Assert.Equal(2, lights.Bound);
        shop.Coins.Value = 6;
        Assert.Equal(["0:6"], lights.Shown);

        lights.DestroyNow();
        shop.Coins.Value = 7;
        Assert.Single(lights.Shown);
    }

    [Fact]
    public void A_path_without_a_property_does_not_stop_the_others()
    {
        var (window, _, item) = Tree();
        var shop = window.Add<Shop>();
        // Prize exists nowhere and Coins is named twice. The repeated name is reported under its
        // first position only, so 10 appears once, as "1:10".
        var lights = Put<Lights>(item, l => l.Paths = ["Prize", "Coins", "Coins"]);
        shop.Coins!.Value = 1;
        shop.ForceUpdateProperties();

        Assert.Equal(["1:10", "1:1"], lights.Shown);
        // One message comes from the first binding and one from the forced update.
        Assert.Equal(2, Texts.Count(t => t.StartsWith("[Binding] Lights") && t.Contains("\"Prize\", \"Coins\"")));
    }

    [Fact]
    public void A_button_calls_the_method_of_the_nearest_target_that_has_it()
    {
        var (window, list, item) = Tree();
        var shop = window.Add<Shop>();
        list.Add<Sign>();
        list.Add<Shop>();
        var button = item.Add<Button>();
        var binding = Put<ActionBinding>(item, b => b.Path = "Click");
        button.Clicked.Invoke();
        // The button is connected at the binding's start, which the following tick brings about.
        Assert.Equal(0, shop.Clicks);   // not started yet
        GameLoop.Tick(0.02);

        // An update must not connect the button again, or one click would count as two.
        binding.OnForceUpdate();
        button.Clicked.Invoke();
        // The list's shop stands behind the sign on its object and is not asked, so its count
        // stays 0.
        Assert.Equal((1, 0), (shop.Clicks, list.Get<Shop>()!.Clicks));

        binding.DestroyNow();
        button.Clicked.Invoke();
        Assert.Equal(1, shop.Clicks);
    }

    [Fact]
    public void A_button_without_a_method_does_nothing()
    {
        var (window, _, item) = Tree();
        window.Add<Shop>();
        item.Add<Button>();
        Put<ActionBinding>(item, b => b.Path = "Sleep");
        GameLoop.Tick(0.02);
        item.Get<Button>()!.Clicked.Invoke();
        // Unlike a missing property, a missing method leaves no message.
        Assert.Empty(Texts);
    }
}
