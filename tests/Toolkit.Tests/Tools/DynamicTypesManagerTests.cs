/*
 * Checks reflection helpers that find types by name, interface or base class and that cache
 * fields, attribute answers and index parameter counts. The nested types are the sample: Shape
 * implements IShape, Circle derives from Shape and Dot from Circle, while Numbers and Marked serve
 * the generic and attribute tests. The expected lists name these types exactly, so a new class in
 * the Shape hierarchy changes them.
 */
using System.Reflection;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class DynamicTypesManagerTests
{
    const BindingFlags Everything = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    interface IShape;

    abstract class Shape : IShape
    {
        /// <summary>
        /// Reflection on a derived type leaves out private fields of its bases, so this one is
        /// found only if the helper walks up the chain itself.
        /// </summary>
        int _hidden = 1;
        public int Open = 1;
        protected int Hidden => _hidden;
    }

    class Circle : Shape, DynamicTypesManager.IInheritanceCacheable
    {
        public int Radius = 1;
        /// <summary>
        /// The compiler names an indexer "Item" and gives it one index parameter, which is what the
        /// count of 1 further down reads.
        /// </summary>
        public int this[int index] => index;
    }

    sealed class Dot : Circle;

    sealed class Numbers : List<int>;

    [AttributeUsage(AttributeTargets.All, Inherited = true)]
    sealed class MarkAttribute : Attribute;

    class Marked
    {
        [Mark]
        public virtual int Value => 0;
    }

    sealed class MarkedBelow : Marked
    {
        /// <summary>
        /// The override carries no Mark of its own. MemberInfo.IsDefined ignores its inherit
        /// argument for properties, so the helper has to look at the overridden member as well.
        /// </summary>
        public override int Value => 1;
    }

    [Fact]
    public void Types_are_found_by_name_interface_and_marked_base()
    {
        Assert.Equal([typeof(Circle)], DynamicTypesManager.GetTypes("Circle"));
        Assert.Equal([typeof(Circle), typeof(Dot)], DynamicTypesManager.GetInterfacedTypes<IShape>());
        Assert.Equal([typeof(Circle), typeof(Dot)], DynamicTypesManager.GetCachedDerivedTypes<Shape>());
        Assert.Equal([typeof(Dot)], DynamicTypesManager.GetCachedDerivedTypes<Circle>());
        // Shape is abstract and is not returned by its name, just as it is absent from the lists
        // above.
        Assert.Empty(DynamicTypesManager.GetTypes("Shape"));
        // Two unrelated lookups without a result return the same empty collection.
        Assert.Same(DynamicTypesManager.GetTypes("no such type"), DynamicTypesManager.GetInterfacedTypes<IComparable<Dot>>());
    }

    [Fact]
    public void Fields_come_own_first_then_those_of_the_bases_each_once()
    {
        var fields = DynamicTypesManager.GetCachedFields(typeof(Dot), Everything);

        // Dot declares no fields, so the list begins with Circle's Radius and continues with those
        // of Shape. Public fields such as Open are visible from Dot, Circle and Shape alike and
        // must still appear once.
        Assert.Equal(["Radius", "Open", "_hidden"], Array.ConvertAll(fields, field => field.Name));
        Assert.Same(fields, DynamicTypesManager.GetCachedFields(typeof(Dot), Everything));
    }

    [Fact]
    public void An_attribute_counts_on_what_overrides_its_member()
    {
        var property = typeof(MarkedBelow).GetProperty("Value")!;

        Assert.True(DynamicTypesManager.GetCachedIsDefinedInherit(property, typeof(MarkAttribute)));
        Assert.False(DynamicTypesManager.GetCachedIsDefinedInherit(property, typeof(ObsoleteAttribute)));
        Assert.Equal(0, DynamicTypesManager.GetCachedPropertyIndexParamsCount(property));
        Assert.Equal(1, DynamicTypesManager.GetCachedPropertyIndexParamsCount(typeof(Circle).GetProperty("Item")!));
    }

    [Fact]
    public void Generic_definitions_are_found_among_bases_and_interfaces()
    {
        Assert.True(typeof(Numbers).IsGenericType(typeof(List<>), out var list));
        Assert.Equal(typeof(List<int>), list);
        Assert.True(typeof(Numbers).IsGenericType(typeof(IList<>), out var contract));
        Assert.Equal(typeof(IList<int>), contract);
        Assert.False(typeof(Numbers).IsGenericType(typeof(Dictionary<,>)));
        // A closed type such as List<int> is rejected, because the search needs an open definition
        // like List<>.
        Assert.Throws<ArgumentException>("genericType", () => typeof(Numbers).IsGenericType(typeof(List<int>)));
    }

    /// <summary>
    /// The third argument ends the walk before that type is examined: from Dot with end Circle,
    /// Shape is never reached and the result is false. Interfaces count too, and object compared
    /// with itself gives false.
    /// </summary>
    [Theory]
    [InlineData(typeof(Dot), typeof(Circle), null, true)]
    [InlineData(typeof(Dot), typeof(Shape), typeof(Circle), false)]
    [InlineData(typeof(Dot), typeof(IShape), null, true)]
    [InlineData(typeof(Dot), typeof(IDisposable), null, false)]
    [InlineData(typeof(object), typeof(object), null, false)]
    public void A_type_derives_from_what_stands_on_its_chain_before_the_end(Type type, Type target, Type? end, bool expected) =>
        Assert.Equal(expected, type.InheritedOrInterfacedFromType(target, end));

    [Fact]
    public void Short_names_of_generic_types_show_their_first_argument()
    {
        // "List`1" is the runtime's own name for a type with one generic parameter.
        Assert.Equal("List`1<Int32>", typeof(List<int>).GetShortName());
        Assert.Equal("Dot", typeof(Dot).GetShortName());
    }
}
