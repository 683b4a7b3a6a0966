/*
 * Checks bindings that decide where an object stands and how it is shaped or ordered: anchors,
 * position, rotation, scale, collider radius, layout values and sorting orders. A test gives Place
 * its authored values, binds a property and compares the transform or component. Some bindings
 * also work the other way and fill the property from the authored object. PutIntoRoom gives Place
 * a parent of known size and has to run before a binding whose result depends on it. Where Place
 * is used again within a test, it is switched off while the next binding is set up.
 */
using Binding;
using Engine;

namespace Toolkit.Tests.Bindings;

public class PlaceBindingTests : BindingTest
{
    RectTransform Area => (RectTransform)Place.Transform;

    /// <summary>A parent of 400 x 200.</summary>
    void PutIntoRoom()
    {
        var room = new SceneObject("Room", null, typeof(RectTransform));
        ((RectTransform)room.Transform).SizeDelta = new(400, 200);
        Place.Transform.SetParent(room.Transform, false);
    }

    /// <summary>
    /// On the chosen axis both anchors move to 0.25; the other axis keeps its authored anchors, and
    /// SizeDelta stays as it was.
    /// </summary>
    [Theory]
    [InlineData(AnchorAxis.Horizontal, 0.25f, 0.1f, 0.25f, 0.9f)]
    [InlineData(AnchorAxis.Vertical, 0, 0.25f, 1, 0.25f)]
    public void A_rectangle_stands_at_a_part_of_its_parent(AnchorAxis axis, float left, float bottom, float right, float top)
    {
        (Area.AnchorMin, Area.AnchorMax, Area.SizeDelta) = (new(0, 0.1f), new(1, 0.9f), new(30, 40));
        Bind<AnchoredAxisPositionBinding>(new FloatProperty(0.25f), b => b.Axis = axis);
        Assert.Equal((new Vector2(left, bottom), new Vector2(right, top), new Vector2(30, 40)), (Area.AnchorMin, Area.AnchorMax, Area.SizeDelta));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_rotation_that_nobody_has_set_turns_nothing(bool hasParent)
    {
        if (hasParent)
            PutIntoRoom();
        // A child three units to the side makes the rotation visible as a change of place.
        // Positions are taken relative to Place, so the parent does not matter.
        var hand = new SceneObject("Hand", Place.Transform).Transform;
        hand.LocalPosition = new(3, 0, 0);
        // The value is an all-zero quaternion, which is no rotation. Used as it stands it would
        // spoil the child's position, so the binding has to treat it as no turn. The half turn
        // below then moves the child from 3 to -3.
        var turn = new QuaternionProperty();
        Bind<RotationBinding>(turn);
        Assert.Equal(new Vector3(3, 0, 0), hand.Position - Place.Transform.Position);
        turn.Value = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI);
        Assert.Equal(-3, (hand.Position - Place.Transform.Position).X, 1e-4f);
    }

    /// <summary>
    /// A vector gives its X, so (3, 9) means 3. The last row shows a type that is not taken: the
    /// whole number 5 leaves the authored radius of 0.5.
    /// </summary>
    public static TheoryData<IProperty, float> Radii() => new()
    {
        { new FloatProperty(2), 2 },
        { new Vector2Property(new(3, 9)), 3 },
        { new LongProperty(4), 4 },
        { new IntProperty(5), 0.5f },
    };

    [Theory]
    [MemberData(nameof(Radii))]
    public void A_round_area_has_the_size_of_the_number(IProperty size, float radius)
    {
        Place.Add<CircleCollider>().Radius = 0.5f;
        Bind<RadiusColliderBinding>(size);
        Assert.Equal(radius, Place.Get<CircleCollider>()!.Radius);
    }

    [Fact]
    public void One_of_two_sizes_and_scales_is_taken()
    {
        var wide = new BoolProperty(true);
        // Set up before Bind so that both bindings start on the same property. Its scale for false
        // is left at the default, which the last check expects to be one.
        var scale = Place.Add<ScaleBoolBinding>();
        (scale.Path, scale.PositiveScale) = ("Value", new(2));
        Bind<RectSizeBoolBinding>(wide, b => (b.PositiveSize, b.NegativeSize) = (new(300, 10), new(100, 10)));
        Assert.Equal((new Vector2(300, 10), new Vector3(2)), (Area.SizeDelta, Place.Transform.LocalScale));
        wide.Value = false;
        Assert.Equal((new Vector2(100, 10), Vector3.One), (Area.SizeDelta, Place.Transform.LocalScale));
    }

    /// <summary>
    /// OnBindIfZero takes the authored 3 only if the property holds 0, so 2 wins over it.
    /// OnBindAlways overwrites the 2, and DoNotWrite lets even 0 reach the object. Z keeps its 5
    /// throughout.
    /// </summary>
    [Theory]
    [InlineData(ScaleTransformBinding.WriteBackMode.OnBindIfZero, 0, 3)]
    [InlineData(ScaleTransformBinding.WriteBackMode.OnBindIfZero, 2, 2)]
    [InlineData(ScaleTransformBinding.WriteBackMode.OnBindAlways, 2, 3)]
    [InlineData(ScaleTransformBinding.WriteBackMode.DoNotWrite, 0, 0)]
    public void A_scale_can_come_from_the_authored_object(ScaleTransformBinding.WriteBackMode mode, float value, float result)
    {
        Place.Transform.LocalScale = new(3, 3, 5);
        var scale = new Vector2Property(new(value));
        Bind<ScaleBinding>(scale, b => b.WriteBack = mode);
        Assert.Equal((new Vector2(result), new Vector3(result, result, 5)), (scale.Value, Place.Transform.LocalScale));
        // Writing back belongs to the moment of binding. A zero that comes later is an ordinary
        // value and has to shrink the object, even under OnBindIfZero.
        scale.Value = Vector2.Zero;
        Assert.Equal(new(0, 0, 5), Place.Transform.LocalScale);
    }

    [Fact]
    public void Axes_are_scaled_as_much_as_they_take_part()
    {
        Place.Transform.LocalScale = new(1, 2, 3);
        // The parts are limited to 1: X takes part fully and goes from 1 to 2, Y not at all and
        // stays at 2, and Z with 5 counts as 1, so 3 becomes 6.
        Bind<SeparateAxisScaleBinding>(new FloatProperty(2), b => b.AffectedAxis = new(1, 0, 5));
        Assert.Equal(new(2, 2, 6), Place.Transform.LocalScale);
    }

    /// <summary>
    /// A phase is limited to 1 and runs towards AngleEnd: 0.25 of 90 is 22.5, inverted 67.5, and 2
    /// counts as 1, inverted 0. Without a phase the value is in degrees, and an inverted 30 reads
    /// as 330.
    /// </summary>
    [Theory]
    [InlineData(0.25f, true, true, 67.5f)]
    [InlineData(2, true, true, 0)]
    [InlineData(0.5f, true, false, 45)]
    [InlineData(30, false, false, 30)]
    [InlineData(30, false, true, 330)]
    public void An_object_turns_by_degrees_or_by_a_phase(float value, bool phased, bool invert, float angle)
    {
        Bind<RotationAxisBinding>(new FloatProperty(value), b => (b.Axis, b.PhasedInput, b.Invert, b.AngleEnd) = (RotationAxis.Z, phased, invert, 90));
        Assert.Equal(angle, Place.Transform.WorldAngles.Z, 0.01f);
    }

    [Fact]
    public void Layout_values_go_where_they_belong()
    {
        var (row, element) = (Place.Add<HorizontalLayout>(), Place.Add<LayoutElement>());
        foreach (var parameter in Enum.GetValues<LayoutParameter>())
        {
            // Each parameter gets a number of its own, so a value that lands in the wrong field
            // shows up in the comparison. The fields have to keep their values after their binding
            // is destroyed.
            var value = new FloatProperty(10 + (int)parameter);
            Bind<LayoutBinding>(value, b => b.ParameterType = parameter).DestroyNow();
            Place.SetActive(false);
        }
        Assert.Equal((10f, 11f, 12f, 13f, 14f, 15f, 16f), (row.Spacing, element.MinWidth, element.MinHeight,
            element.PreferredWidth, element.PreferredHeight, element.FlexibleWidth, element.FlexibleHeight));
    }

    [Fact]
    public void A_property_learns_the_authored_size_and_then_sets_it()
    {
        Area.SizeDelta = new(120, 80);
        var size = new Vector2Property(new(1, 1));
        Bind<RectSizeBinding>(size);
        Assert.Equal(new(120, 80), size.Value);
        size.Value = new(50, 60);
        // A frame goes by to make sure that the authored size, read at binding, does not come back
        // over the new one.
        GameLoop.Tick(Frame);
        Assert.Equal((new Vector2(50, 60), new Vector2(50, 60)), (size.Value, Area.SizeDelta));
    }

    [Fact]
    public void A_property_learns_the_rectangle_and_the_place()
    {
        var rect = new RectProperty();
        Area.SizeDelta = new(120, 80);
        Bind<RectBinding>(rect);
        // The rectangle is measured from the pivot in its middle, so 120 x 80 starts at (-60,
        // -40).
        Assert.Equal(new(-60, -40, 120, 80), rect.Value);

        var place = new TransformProperty();
        Target.Second = place;
        // Place is off while the new binding gets its path, so it starts with "Second" and not
        // with an empty path.
        Place.SetActive(false);
        Place.Add<TransformBinding>().Path = "Second";
        Place.SetActive(true);
        Assert.Equal(Place.Transform, place.Value);
        place.Value = null;
        // The binding only gives its transform away, so after null it has to write it again when
        // the properties are refreshed.
        Target.ForceUpdateProperties();
        Assert.Equal(Place.Transform, place.Value);
    }

    [Fact]
    public void An_object_moves_by_place_part_and_cell()
    {
        PutIntoRoom();
        var place = new Vector2Property(new(7, 8));
        Bind<PositionBinding>(place).DestroyNow();
        Assert.Equal(new(7, 8), Area.AnchoredPosition);

        Place.SetActive(false);
        // A quarter of the room's 400 is 100. Y keeps the 8 that the destroyed binding left
        // behind, since only the horizontal axis is driven.
        Bind<PositionPhasedBinding>(new FloatProperty(0.25f), b => b.Mode = PhasedAxis.Horizontal).DestroyNow();
        Assert.Equal(new(100, 8), Area.AnchoredPosition);

        Place.SetActive(false);
        var cell = new Vector2Property(new(1, 0));
        Bind<PositionCellStepBinding>(cell, b => (b.CellSize, b.InnerPadding) = (new(100, 50), new() { Left = 1, Right = 2, Top = 3 }));
        Assert.Equal(300, Place.Transform.LocalPosition.X);
        // Negative cells are tested apart because the result is no mirror image: 1 gives 300 on X,
        // but -1 gives -200.
        cell.Value = new(-1, -1);
        Assert.Equal(new(-200, -200, 0), Place.Transform.LocalPosition);
    }

    [Fact]
    public void A_part_of_nothing_is_nothing()
    {
        var phase = new FloatProperty(0.25f);
        // Place has no parent here, so there is no size to take a part of. The binding answers by
        // setting the property itself to 0.
        Bind<PositionPhasedBinding>(phase);
        Assert.Equal(0, phase.Value);
    }

    [Fact]
    public void A_switch_chooses_the_place_that_a_property_holds()
    {
        var (here, there) = (new SceneObject("Here").Transform, new SceneObject("There").Transform);
        var (target, isThere) = (new TransformProperty(), new BoolProperty());
        Target.Second = isThere;
        // The bound property receives the result, while the switch is read from a second path. It
        // starts as false, so OnFalse is written first.
        var binding = Bind<SwitchableTransformBinding>(target, b =>
        {
            (b.OnTrue, b.OnFalse) = (there, here);
            Author(b, "switchConditionPath", "Second");
        });
        Assert.Equal(here, target.Value);
        isThere.Value = true;
        Assert.Equal(there, target.Value);
        // After this the switch may change without touching the target, which keeps the last
        // choice.
        binding.DestroyNow();
        isThere.Value = false;
        Assert.Equal(there, target.Value);
    }

    [Fact]
    public void Drawing_orders_follow_numbers_and_switches()
    {
        var order = new IntProperty(3);
        Place.Add<SortingGroup>().SortingOrder = 5;
        // CaptureOffset adds the authored order to the number: 5 + 3 = 8.
        Bind<SortingGroupBinding>(order, b => b.CaptureOffset = true);
        Assert.Equal(8, Place.Get<SortingGroup>()!.SortingOrder);

        Place.SetActive(false);
        var above = Place.Add<CanvasSortingOrderBoolBinding>();
        (above.Path, above.OrderOnTrue) = ("Value", 50);
        Place.SetActive(true);
        // The number serves as a switch: 3 counts as on and 0 as off. The canvas gets 40, ten less
        // than OrderOnTrue, so the chosen order is not written as it stands.
        Assert.Equal(40, Place.Get<Canvas>()!.SortingOrder);
        order.Value = 0;
        Assert.Equal(-10, Place.Get<Canvas>()!.SortingOrder);
    }
}
