/*
 * Checks how the fields and methods of a target are looked up by name, directly and through
 * targets nested in it. Basket, Picnic and Meal combine the awkward cases: static and private
 * members, a field name used on two levels, overloads, an empty field and one property held by two
 * fields. For nested targets, CollectProperties must run first, because it yields the list of
 * fields that GetMethod then searches.
 */
using System.Linq;
using Binding;

namespace Toolkit.Tests.Bindings;

#pragma warning disable CS0414, IDE0051, IDE0052, CS0169, CS0649   // fields here are read by name only

public class BindingTargetTests : ToolkitTest
{
    class Basket : BaseBindingTarget
    {
        /// <summary>
        /// Static and therefore shared by all tests here; a test that reads it sets it to 0 first.
        /// </summary>
        public static int Opened;
        static readonly IntProperty _shared = new(1);
        readonly IntProperty _private = new(2);
        readonly IntProperty _twice = new(3);

        public static void OpenAll() => Opened++;

        public void Open() => Opened++;
    }

    class Picnic : Basket
    {
        public StringProperty? Later;
        /// <summary>
        /// Holds a property, but the declared type object keeps it from being found.
        /// </summary>
        public object Hidden = new IntProperty();
        public CommandProperty Eat = new();
        readonly IntProperty _twice = new(4);

        public int Eaten;

        /// <summary>
        /// Returns a number and can still be called as a plain action, which discards it.
        /// </summary>
        public int Take() => ++Eaten;

        public void Take(int pieces) => Eaten += pieces;

        public void Fill(int pieces) { }

        void Hide() { }
    }

    class Meal : BaseBindingTarget
    {
        public IntProperty Price = new(1);
        public IntProperty SamePrice;
        public Picnic Nested = new();
        [NotBindingTarget] public Picnic Stranger = new();

        /// <summary>
        /// Both fields hold the same object, which must be collected only once.
        /// </summary>
        public Meal() => SamePrice = Price;
    }

    [Theory]
    [InlineData("_shared", 1)]     // static, private, of the base
    [InlineData("_private", 2)]    // private, of the base
    [InlineData("_twice", 3)]      // on two levels: the base one
    [InlineData("Hidden", null)]   // no property by its declared type
    [InlineData("_Private", null)]
    [InlineData("Later", null)]    // nothing in it yet
    public void Properties_are_found_by_the_names_of_their_fields(string name, int? value)
    {
        IBindingTarget target = new Picnic();
        Assert.Equal(value, (target.GetProperty(name) as IntProperty)?.Value);
        // Later is the one name where the answers differ: the field exists, so it counts as a
        // property, but its value is null.
        Assert.Equal(value != null || name == "Later", target.Editor_HasProperty(name));
    }

    [Fact]
    public void What_a_field_holds_now_counts()
    {
        var picnic = new Picnic();
        Assert.Null(BindingTargetFlatmap.GetProperty(picnic, "Later"));
        // The lookup before this one found null; that result must not be remembered for the object
        // or its type.
        picnic.Later = new("soup");
        Assert.Same(picnic.Later, BindingTargetFlatmap.GetProperty(picnic, "Later"));
        Assert.Null(BindingTargetFlatmap.GetProperty(null, "Later"));
    }

    [Theory]
    [InlineData("Take", true)]       // of two the one without parameters
    [InlineData("Open", true)]
    [InlineData("Fill", false)]      // cannot be called without arguments
    [InlineData("Hide", false)]      // private
    [InlineData("OpenAll", false)]   // static, of the base
    [InlineData("Nap", false)]
    public void Methods_are_found_by_name(string name, bool found)
    {
        IBindingTarget target = new Picnic();
        Assert.Equal(found, target.GetMethod(name) != null);
        Assert.Null(BindingTargetFlatmap.GetMethod(null, name));
    }

    [Fact]
    public void A_method_runs_on_the_object_that_has_it()
    {
        var picnic = new Picnic();
        BindingTargetFlatmap.GetMethod(picnic, "Take")!();
        Assert.Equal(1, picnic.Eaten);
        Basket.Opened = 0;
        // A static method is found on the class that declares it, while the same name asked of a
        // Picnic gives nothing.
        BindingTargetFlatmap.GetMethod(new Basket(), "OpenAll")!();
        Assert.Equal(1, Basket.Opened);

        var meal = new Meal();
        BindingTargetGeneralUtilities.CollectProperties(meal, out var nested);
        BindingTargetGeneralUtilities.GetMethod(meal, "Take", nested)!();
        Assert.Equal((1, 0), (meal.Nested.Eaten, meal.Stranger.Eaten));
        // The list holds fields, not the objects in them, so emptying the field takes effect
        // without collecting again.
        meal.Nested = null!;
        // Stranger has a Take as well; null shows that its attribute keeps it from being asked.
        Assert.Null(BindingTargetGeneralUtilities.GetMethod(meal, "Take", nested));
    }

    [Fact]
    public void Properties_are_collected_once_and_named()
    {
        var meal = new Meal();
        var properties = BindingTargetGeneralUtilities.CollectProperties(meal, out var nested);
        Assert.Equal([meal.Price], properties);
        // The shared object is named after the first of its two fields.
        Assert.Equal("Price", meal.Price.InstanceName);
        // The marked field is in the list too, so leaving it out is up to whoever searches the
        // list.
        Assert.Equal(["Nested", "Stranger"], nested.Select(field => field.Name));
    }

    [Fact]
    public void Data_tells_when_it_gets_a_view_and_survives_a_listener_that_fails()
    {
        var basket = new Basket();
        int calls = 0;
        // The counter goes up before the exception, so failing calls are counted as well.
        basket.OnLinkedSceneObjectChanged += () => throw new InvalidOperationException($"change {++calls}");
        // Assigning null also notifies, which makes the next assignment the second call. That the
        // second arrives shows the listener stays attached after failing.
        basket.LinkedSceneObject = null;
        basket.LinkedSceneObject = new("View");
        Assert.Equal(2, calls);
        Assert.Contains(Texts, text => text.Contains("change 2"));
    }
}
