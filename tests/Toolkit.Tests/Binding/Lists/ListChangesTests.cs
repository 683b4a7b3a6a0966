/*
 * Puts six set-ups of list bindings through the same changes and compares rows with views after
 * each story. Open builds the list for a Kind and stores its content in _content, Change carries
 * out one step written as text, and AssertAllIsShown lets time pass and then compares. Steps
 * follow each other without a frame, come from handlers in the midst of another change, or come
 * from rows that have just become visible. Rows outlives the list of a round, so each round
 * destroys its list before the next one opens.
 */
using System.Linq;
using Binding;
using Core.Bindings.Components;
using Engine;

namespace Toolkit.Tests.Bindings;

/// <summary>Whatever happens to a list, and whoever does it when, each of its views shows what is in it.</summary>
public class ListChangesTests : ListTest
{
    public enum Kind { Plain, NewOnTop, Animated, Children, Infinity, Grid }

    const int Slots = 12;

    RectTransform _content = null!;

    /// <summary>Room for six rows and more.</summary>
    void Open(Kind kind)
    {
        switch (kind)
        {
            case Kind.Infinity:
                var infinity = Make<InfinityListBinding>(false);
                infinity.ElementPrefab = MakeTemplate<CommonListElement>(new(400, 20));
                // The field is found by its name as text, so renaming it in InfinityListBinding
                // shows up here at run time and not when compiling.
                AuthoredField.Find(typeof(InfinityListBinding), "scrollController")!.Set(infinity,
                    new ScrollController { Content = _content, Viewport = (RectTransform)infinity.Transform });
                break;
            case Kind.Grid:
                var grid = Make<InfinityGridListBinding>(true);
                (grid.ElementPrefab, grid.Columns, grid.CellSize) = (MakeTemplate<CommonListElement>(new(400, 20)), 1, new(400, 20));
                break;
            case Kind.Children:
                _content = (RectTransform)Make<ListBinding>(false).Transform;
                // The child that MakeList put there goes first, so that the slots are the first
                // children and slot i stands for row i.
                _content.GetChild(0).SceneObject.DestroyNow();
                for (int i = 0; i < Slots; i++)
                    _ = new SceneObject("Slot", _content, typeof(RectTransform), typeof(CommonListElement));
                break;
            default:
                var list = Make<ListBinding>(true);
                _content.SceneObject.Add<VerticalLayout>();
                list.NewOnTop = kind == Kind.NewOnTop;
                list.ElementPrefab = kind == Kind.Animated ? MakeTemplate<CommonAnimatedListElement>(new(400, 20)) : MakeTemplate<CommonListElement>(new(400, 20));
                if (kind == Kind.Animated)
                    list.ElementPrefab.SceneObject.Add<Animator>().Controller = Animation("Show", "Hide", "ShowImmediate", "HideImmediate");
                break;
        }
        // The search starts at the content and goes upwards, which suits all kinds: with Children
        // the binding sits on the content itself. The list is still switched off here, so inactive
        // objects have to be included.
        _content.GetInParents<BaseBinding>(includeInactive: true)!.SceneObject.SetActive(true);
        Tick();

        T Make<T>(bool isScrolled) where T : BaseBinding
        {
            (var list, _content) = MakeList<T>(isScrolled: isScrolled);
            return list;
        }
    }

    /// <summary>"+1" inserts a new row there, "-1" takes one out, "=1" exchanges it and "1>0" moves it.</summary>
    void Change(string step)
    {
        // The last character is the index. For steps that need none it is ignored, as in a bare
        // "c", where it comes out as 'c' - '0' = 51.
        int index = step[^1] - '0';
        // A row is made for each step, used or not, so _made counts steps. Sort reads _made after
        // its increment and runs through 2, 4, 1, 3, 0, so sorting has something to reorder.
        var row = new Row { Name = ((char)('a' + _made++ % 26)).ToString(), Size = new(400, 20), Sort = _made * 7 % 5 };
        switch (step[0])
        {
            // Insertion alone is limited to the length of the list. The other steps pass their
            // index on as it is, so "-3" can meet an empty list after "c0".
            case '+': Rows.Insert(Math.Min(index, Rows.Count), row); break;
            case '-': Rows.RemoveAt(index); break;
            case '=': Rows[index] = row; break;
            case '!': Rows.MarkElementChanged(index); break;
            case 's': Rows.Sort(); break;
            case 'c': Rows.Clear(); break;
            case 'v': Rows.Value = [.. Rows.Reverse(), row]; break;
            default: Rows.Move(step[0] - '0', index); break;
        }
    }

    int _made;

    /// <summary>
    /// Compares by reference, since names repeat after 26 steps. Animated lists get 1.2 s so that
    /// leaving views are gone. Infinity and Grid are ordered by height on the screen, because child
    /// order need not be row order there; Children compares no more rows than there are slots. A
    /// row with a view must also be the data of that view, and the check of IsVisible presumes that
    /// the rows fit into the window.
    /// </summary>
    void AssertAllIsShown(Kind kind, string story)
    {
        Tick(kind == Kind.Animated ? 1.2f : 0.06f);
        var rows = Rows.Take(kind == Kind.Children ? Slots : Rows.Count).ToArray();
        var views = Enumerable.Range(0, _content.ChildCount).Select(_content.GetChild)
            .Where(child => child.SceneObject.ActiveSelf).Select(child => child.Get<BaseListElement>()).OfType<BaseListElement>();
        if (kind is Kind.Infinity or Kind.Grid)
            views = views.OrderByDescending(view => view.Transform.Position.Y);
        if (kind == Kind.Children)   // those that are left over keep what they had
            views = views.Take(rows.Length);
        var shown = views.Select(view => view.Data as Row).ToArray();
        bool isRight = kind == Kind.NewOnTop ? rows.ToHashSet().SetEquals(shown!) : rows.SequenceEqual(shown);   // that one keeps the order of arrival
        Assert.True(isRight, $"{story}: {Names} is shown as {string.Concat<Row?>(shown)}");
        Assert.All(rows, row => Assert.True(row.LinkedSceneObject is not { } view || view.Get<BaseListElement>()!.Data == row, $"{story}: {row} takes another row for its own"));
        if (kind != Kind.Children)
            Assert.All(rows, row => Assert.True(row.IsVisible, $"{story}: {row} has not been told that it is seen"));
    }

    /// <summary>
    /// In the third case two removals leave C and D, so the move from index 2 points past the end;
    /// the views still have to agree with the list afterwards.
    /// </summary>
    [Theory]
    [InlineData("-0 +1")]        // in one frame
    [InlineData("+0 -1 +1 -0")]
    [InlineData("-0 -0 2>0")]
    [InlineData("=1 -1 !0")]
    [InlineData("v c +0 +0")]
    [InlineData("=1")]
    public void Changes_of_one_frame_are_shown_together(string steps)
    {
        foreach (var kind in Enum.GetValues<Kind>())
        {
            Rows.Value = Make("ABCD", 20);
            Open(kind);
            foreach (string step in steps.Split(' '))
                Change(step);
            AssertAllIsShown(kind, $"{kind} {steps}");
            _content.GetInParents<BaseBinding>()!.SceneObject.DestroyNow();
        }
        Assert.Empty(Texts);
    }

    /// <summary>The one who changes the list again hears of each change before its views do, or after them.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_hears_of_a_change_may_make_another_one(bool isFirst)
    {
        string[] steps = ["+0", "+2", "+5", "-0", "-1", "-3", "=0", "=2", "!1", "0>2", "3>1", "s0", "v0", "c0"];
        foreach (var kind in Enum.GetValues<Kind>())
        {
            for (int seed = 0; seed < 60; seed++)
            {
                // The seed fixes the whole run, and story records kind, seed and steps, so a
                // failure can be repeated from its message. A step is noted before it is carried
                // out, which puts it ahead of the answers it causes.
                var chance = new System.Random(seed);
                var story = new List<string> { $"{kind} {seed}" };
                int more = 0;
                Rows.Value = Make("ABC", 20);
                if (isFirst)
                    Listen();
                Open(kind);
                if (!isFirst)
                    Listen();
                for (int i = 0; i < 6; i++)
                {
                    // Each of the six changes may draw up to two answers, also nested ones, so a
                    // run has at most 18 steps and the handlers cannot call each other without
                    // end.
                    more = 2;
                    ChangeByChance();
                    if (chance.Next(3) == 0)
                        Tick();
                }
                // From here on Answer changes nothing, so the list is at rest while
                // AssertAllIsShown lets frames pass.
                more = 0;
                AssertAllIsShown(kind, string.Join(' ', story));
                _content.GetInParents<BaseBinding>()!.SceneObject.DestroyNow();
                // A new list property leaves the handlers of this seed behind with the old one;
                // otherwise they would answer in the next round too.
                Shop.Rows = new();

                void Listen()
                {
                    Rows.OnElementAdded += _ => Answer();
                    Rows.OnElementInserted += (_, _) => Answer();
                    Rows.OnElementRemoved += _ => Answer();
                    Rows.OnElementChanged += (_, _) => Answer();
                    Rows.OnElementMoved += (_, _) => Answer();
                    Rows.OnFullReorder += Answer;
                }

                void Answer()
                {
                    if (more-- > 0)
                        ChangeByChance();
                }

                void ChangeByChance()
                {
                    string step = steps[chance.Next(steps.Length)];
                    story.Add(step);
                    Change(step);
                }
            }
        }
        Assert.Empty(Texts);
    }

    /// <summary>
    /// The handlers are set before Open, so the changes fall into the first display: B takes itself
    /// out and C puts a new row at the top while rows are still being told that they are visible.
    /// </summary>
    [Fact]
    public void A_row_that_comes_into_the_window_may_change_the_list()
    {
        foreach (var kind in new[] { Kind.Plain, Kind.Animated, Kind.Infinity, Kind.Grid })
        {
            Rows.Value = Make("ABCD", 20);
            Rows[1].OnBecameVisible += data => Rows.Remove((Row)data);
            Rows[2].OnBecameVisible += _ => Change("+0");
            Open(kind);
            AssertAllIsShown(kind, $"{kind}");
            _content.GetInParents<BaseBinding>()!.SceneObject.DestroyNow();
        }
        Assert.Empty(Texts);
    }
}
