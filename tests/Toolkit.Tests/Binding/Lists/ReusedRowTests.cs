/*
 * Checks that a row view which goes from one element to the next keeps nothing of the former one.
 * The first test furnishes single rows with many kinds of bindings and compares a reused row with
 * a fresh one. The others open one of three kinds of list over a Market of offers through the same
 * Open method, then scroll, hide, replace, drag or destroy, and look at the offers and rows.
 * Bindings find their source by name, so the paths "Rows", "Value", "IsSale", "IsOpen" and "Buy"
 * must match the members of Market and Offer.
 */
using System.Linq;
using Binding;
using Binding.Base;
using Core.Bindings.Components;
using Engine;

namespace Toolkit.Tests.Bindings;

/// <summary>The views of long lists serve one element after another. Nobody may notice.</summary>
public class ReusedRowTests : ListTest
{
    sealed class Offer : BaseListElementData
    {
        public readonly IProperty Value;
        public readonly BoolProperty IsOpen = new(true);
        public int Bought;

        public Offer() : this(new IntProperty()) { }

        public Offer(IProperty value) => Value = value;

        public void Buy() => Bought++;
    }

    sealed class Market : BaseBindingBehaviourTarget
    {
        public readonly ListProperty<Offer> Rows = new();
        public readonly BoolProperty IsSale = new();
    }

    /// <summary>
    /// Each entry holds a name for the message, an action that furnishes the row, the property
    /// shown before and the one shown after. The two values differ clearly, such as 0.1 and 0.7, so
    /// that a remainder of the first survives rounding to two decimals.
    /// </summary>
    public static TheoryData<string, Action<SceneObject>, IProperty, IProperty> Looks()
    {
        return new()
        {
            { "counter", row => row.Add<FluidIntBinding>().Path = "Value", new IntProperty(10), new IntProperty(700) },
            { "weight", row => row.Add<FluidFloatBinding>().Path = "Value", new FloatProperty(10), new FloatProperty(700) },
            { "prize", row => row.Add<AdvancedFluidBinding>().Path = "Value", new LongProperty(10), new LongProperty(700) },
            { "phase", row => row.Add<AdvancedFluidBinding>().Path = "Value", new FloatProperty(10), new FloatProperty(700) },
            { "bar", row => Add<ProgressBarBinding>(row).SmoothTime = 1, new FloatProperty(0.1f), new FloatProperty(0.7f) },
            { "picture", row => Add<ImageFillBinding>(row).SmoothTime = 1, new FloatProperty(0.1f), new FloatProperty(0.7f) },
            { "pulse", row => Add<ScaleFactorBinding>(row).SmoothTime = 0.2f, new FloatProperty(0.1f), new FloatProperty(0.7f) },
            { "colour", row => Add<ColorLerpBinding>(row), new TimedColorProperty(Color.Red, 1), new TimedColorProperty(Color.Blue, 1) },
            { "fade", row => Add<AlphaFadeBinding>(row), new AlphaFadeProperty(0.1f, 1), new AlphaFadeProperty(0.7f, 1) },
            { "tween", row => Add<VisibilityBinding>(row).Mode = VisibilityMode.Tween, new BoolProperty(true), new BoolProperty() },
            { "group", row => Add<VisibilityBinding>(row).Mode = VisibilityMode.CanvasGroupAlpha, new BoolProperty(), new BoolProperty(true) },
            { "list", AddList, new ListProperty<Row> { Value = Make("ABC") }, new ListProperty<Row> { Value = Make("XY") } },
            { "range", AddRanges, new IntProperty(7), new IntProperty(5) },
            { "two switches", AddMixed, new BoolProperty(true), new BoolProperty() },
        };

        static T Add<T>(SceneObject row) where T : BaseBinding
        {
            var binding = row.Add<T>();
            binding.Path = "Value";
            return binding;
        }

        static void AddList(SceneObject row)
        {
            // Going from ABC to XY also shortens the inner list, so a third row left behind would
            // show up in the look.
            var list = new SceneObject("List", row.Transform, typeof(RectTransform), typeof(ListBinding)).Get<ListBinding>()!;
            (list.Path, list.ElementPrefab) = ("Value", MakeTemplate<CommonListElement>(new(10)));
        }

        // Both ranges have a 5.
        static void AddRanges(SceneObject row) => Add<ImageSpriteRangeBinding>(row).Ranges =
            [new() { ToValue = 5, Sprite = Sprite.Clear }, new() { FromValue = 5, ToValue = 9, Sprite = SpriteLibrary.Missing }];

        // One switch of the row, one of the window.
        static void AddMixed(SceneObject row)
        {
            // The value goes from true to false while IsSale stays false, so the row has to change
            // from the first true sprite to the one for all false.
            var binding = row.Add<ImageSpriteBoolsBinding>();
            (binding.Paths, binding.TrueSprites) = (["Value", "IsSale"], [null, null]);
            (binding.TrueSprites[0], binding.AllFalseSprite) = (Sprite.Clear, SpriteLibrary.Missing);
        }
    }

    [Theory]
    [MemberData(nameof(Looks))]
    public void A_row_that_has_served_another_element_looks_like_a_new_one(string what, Action<SceneObject> furnish, IProperty former, IProperty value)
    {
        // The Window goes first, so the Market is the target left on the canvas.
        Shop.DestroyNow();
        Canvas.SceneObject.Add<Market>();
        var reused = Open(former);
        // Two changes without a frame between them: the row has to end on the former element even
        // though no frame has played for the one in the middle.
        reused.Init(new Offer(value));
        reused.Init(new Offer(former));
        Tick(3);
        reused.Init(new Offer(value));
        // Only one frame passes after the last change. A binding that glides from the former
        // value, over a second for instance, would still be far from its goal and give itself
        // away.
        Tick();
        // The order counts: the reused row is read before Open plays three more seconds, in which
        // it could settle and hide a leftover.
        string look = LookOf(reused), expected = LookOf(Open(value));
        Assert.True(look == expected, $"{what}: {look} instead of {expected}");

        CommonListElement Open(IProperty property)
        {
            var row = new SceneObject("Row", Canvas.Transform, typeof(RectTransform));
            row.SetActive(false);
            ((RectTransform)row.Transform).AnchorMin = default;
            foreach (var type in new[] { typeof(CommonListElement), typeof(Text), typeof(Image), typeof(CanvasGroup) })
                row.Add(type);
            // The row is still switched off here and gets its element before it wakes, so its
            // bindings start with data. The three seconds afterwards let the effects of up to one
            // second finish.
            furnish(row);
            var view = row.Get<CommonListElement>()!;
            view.Init(new Offer(property));
            row.SetActive(true);
            Tick(3);
            return view;
        }

        static string LookOf(Component view)
        {
            // Puts all that the bindings may alter into one string: scale, anchor, text, colour,
            // sprite, fill and alpha. Rounding to two decimals leaves out tiny remains of
            // smoothing. Only data of type Row is added for inner lists, so an Offer contributes
            // nothing.
            var (area, image, text) = ((RectTransform)view.Transform, view.Get<Image>()!, view.Get<Text>()!);
            return $"{view.SceneObject.ActiveSelf && area.LocalScale != default} {area.LocalScale:0.00} {area.AnchorMax:0.00} \"{text.Content}\" {text.Color} "
                + $"{image.Sprite?.GetHashCode()} {image.FillAmount:0.00} {view.Get<CanvasGroup>()!.Alpha:0.00} "
                + string.Concat(view.GetAllInChildren<CommonListElement>().Select(row => row.Data as Row));
        }
    }

    /// <summary>
    /// Public because the public test methods take it as a parameter.
    /// </summary>
    public enum Kind { Plain, Infinity, Grid }

    /// <summary>Rows are 50 high and six fit the window. Each has a button that buys its offer.</summary>
    (BaseBinding List, RectTransform Content, ListProperty<Offer> Offers) Open(Kind kind, int count, params Type[] components)
    {
        Shop.DestroyNow();
        // A market that already has offers keeps them, and count is then not used.
        var market = Canvas.SceneObject.Get<Market>() ?? Canvas.SceneObject.Add<Market>();
        if (market.Rows.Count == 0)
            market.Rows.Fill(count, i => new Offer(new IntProperty(i)) { Size = new(400, 50) });
        var template = MakeTemplate<CommonListElement>(new(400, 50), [typeof(Image), typeof(Button), typeof(ActionBinding), .. components]);
        template.Get<ActionBinding>()!.Path = "Buy";
        // The infinity list gets no ScrollRect because it receives a ScrollController of its own
        // below.
        var (list, content) = kind switch
        {
            Kind.Plain => Untyped(MakeList<ListBinding>()),
            Kind.Grid => Untyped(MakeList<InfinityGridListBinding>()),
            _ => Untyped(MakeList<InfinityListBinding>(isScrolled: false)),
        };
        switch (list)
        {
            case ListBinding plain:
                plain.ElementPrefab = template;
                // The layout leaves the rows at their height of 50 and the fitter makes the
                // content as long as their sum, 3000 for 60 offers.
                content.SceneObject.Add<VerticalLayout>().ControlsHeight = false;
                content.SceneObject.Add<ContentSizeFitter>().Vertical = FitMode.Preferred;
                break;
            // A single column of 400 x 50 cells makes the grid behave like the other two lists.
            case InfinityGridListBinding grid:
                (grid.ElementPrefab, grid.Columns, grid.CellSize) = (template, 1, new(400, 50));
                break;
            case InfinityListBinding infinity:
                infinity.ElementPrefab = template;
                // The field is found by its name in text, so renaming it breaks this at run time
                // and not when compiling.
                AuthoredField.Find(typeof(InfinityListBinding), "scrollController")!.Set(infinity,
                    new ScrollController { Content = content, Viewport = (RectTransform)list.Transform });
                break;
        }
        list.SceneObject.SetActive(true);
        Tick(0.1f);
        return (list, content, market.Rows);

        // Gives the differently typed results one common type, which the switch expression above
        // needs.
        static (BaseBinding, RectTransform) Untyped<T>((T List, RectTransform Content) made) where T : BaseBinding => (made.List, made.Content);
    }

    [Theory]
    [InlineData(Kind.Plain)]
    [InlineData(Kind.Infinity)]
    [InlineData(Kind.Grid)]
    public void A_button_acts_on_the_element_that_its_row_shows(Kind kind)
    {
        var (_, content, offers) = Open(kind, 60);
        // Scrolls one row per frame up to 1500, which puts offers 30 to 35 in the window by way of
        // rows that served earlier ones.
        for (int i = 0; i <= 30; i++)
        {
            content.AnchoredPosition = new(0, i * 50);
            Tick();
        }
        // Replaces an element whose row is in view; the frame after it lets that row take over the
        // new one before it is clicked.
        offers[31] = new();
        Tick();
        offers[30].LinkedSceneObject!.Get<Button>()!.Clicked.Invoke();
        offers[31].LinkedSceneObject!.Get<Button>()!.Clicked.Invoke();
        // Each button must have bought once for its own offer: a click that went to a former
        // element would leave 30 or 31 out.
        Assert.Equal([30, 31], Enumerable.Range(0, 60).Where(i => offers[i].Bought == 1));
    }

    sealed class OpenBinding : VisibilityBinding
    {
        /// <summary>
        /// Set here because Open adds the component by its type and sets no path on it.
        /// </summary>
        public OpenBinding() => Path = "IsOpen";
    }

    [Theory]
    [InlineData(Kind.Plain)]
    [InlineData(Kind.Infinity)]
    [InlineData(Kind.Grid)]
    public void A_row_that_hides_itself_is_hidden_wherever_it_was_before(Kind kind)
    {
        var (list, content, offers) = Open(kind, 60, typeof(OpenBinding));
        // The fixed seed makes each run take the same turns, so a failure can be repeated.
        var chance = new System.Random(1);
        for (int i = 0; i < 300; i++)
        {
            offers[chance.Next(offers.Count)].IsOpen.Value ^= true;
            // Every third turn moves the content by -200 to 299, kept between its two ends. The
            // inner Max matters once the content is shorter than 300: Math.Clamp throws if its
            // upper limit lies below its lower one.
            if (i % 3 == 0)
                content.AnchoredPosition = new(0, Math.Clamp(content.AnchoredPosition.Y + chance.Next(-200, 300), 0, Math.Max(0, content.Rect.Height - 300)));
            // Happens six times, at turns 49 to 299. About a third leaves each time, which brings
            // 60 offers down to around five, while six fit the window.
            if (i % 50 == 49)
                offers.RemoveAll(offer => chance.Next(3) == 0);   // in the end they do not fill the window
            Tick();
            // This loop finds rows that are shown but should not be; the one after it finds open
            // offers in view that have no active row.
            foreach (var row in list.SceneObject.GetAllInChildren<CommonListElement>())
            {
                var offer = (Offer)row.Data!;
                Assert.True(offer.IsOpen.Value && offers.Contains(offer), $"{kind}, turn {i}: a row is seen that should not be");
            }
            foreach (var offer in offers.Where(offer => offer.IsVisible && offer.IsOpen.Value))
                Assert.True(offer.LinkedSceneObject is { IsActive: true }, $"{kind}, turn {i}: a row is missing");
        }
        // Exceptions thrown by listeners are caught and land in Texts, so a swallowed failure
        // shows up here.
        Assert.Empty(Texts);
    }

    [Theory]
    [InlineData(Kind.Plain)]
    [InlineData(Kind.Infinity)]
    [InlineData(Kind.Grid)]
    public void A_list_that_was_closed_in_the_players_hand_scrolls_by_itself_again(Kind kind)
    {
        var (list, _, offers) = Open(kind, 60);
        // The list is switched off in the middle of a drag and the button is released while it is
        // off, so it cannot learn of the release from the event. If it still believed itself held,
        // the scroll to 59 would not arrive.
        Point(DeviceEventKind.MouseDown, 200, 50);
        Point(DeviceEventKind.MouseMoved, 200, 150);
        list.SceneObject.SetActive(false);
        Point(DeviceEventKind.MouseUp, 200, 150);
        list.SceneObject.SetActive(true);
        Tick();
        offers.ScrollTo(59, 0.5f);
        // Twice the scroll time of half a second; offer 59 is the last and starts far outside the
        // window.
        Tick(1);
        Assert.True(offers[59].IsVisible);
    }

    [Theory]
    [InlineData(Kind.Plain)]
    [InlineData(Kind.Infinity)]
    [InlineData(Kind.Grid)]
    public void A_closed_list_is_forgotten_though_its_elements_live_on(Kind kind)
    {
        var list = OpenAndClose();
        // Each round plays a frame, so that the destruction can take effect, and then collects.
        // Several rounds are allowed, as one may not free everything.
        for (int i = 0; i < 5 && list.IsAlive; i++)
        {
            Tick();
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Assert.False(list.IsAlive);
        // The offers are still there, so a listener they kept would have held the list alive.
        Assert.Equal(20, Canvas.SceneObject.Get<Market>()!.Rows.Count);

        // A method of its own, so that no local variable of the test keeps the list reachable
        // during the collection.
        WeakReference OpenAndClose()
        {
            var (list, content, _) = Open(kind, 20, typeof(OpenBinding));
            content.AnchoredPosition = new(0, 400);
            Tick();
            list.SceneObject.Destroy();
            return new(list);
        }
    }
}
