using System.IO;
using System.Linq;

namespace Engine.Tests;

public sealed class FigureTests : EngineTest
{
    const string Drawing = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 200" data-pivot="50 200">
          <use href="#arm" stroke="#4B2338" stroke-width="6"/>
          <g id="arm">
            <g id="lower" data-parent="upper" data-pivot="50 100" transform="rotate(40 50 100)"><path d="M45 100h10v40h-10Z" fill="#FF0000"/></g>
            <g id="upper" data-parent="hips" data-pivot="50 50"><path d="M45 50h10v50h-10Z" fill="#00FF00"/></g>
            <g id="fist" data-parent="lower" data-pivot="50 140" display="none"><path d="M45 140h10v10h-10Z" fill="#0000FF"/></g>
          </g>
          <g id="head" data-parent="hips" data-pivot="50 50"><g id="skull"><path d="M30 0h40v50h-40Z" fill="#FCC39B"/></g></g>
        </svg>
        """;

    const string Moves = """
        <Figure optional="tail">
          <Pose name="bent" upper="90"/>
          <Animation name="wave" length="1" loop="true">
            <Pose at="0" lower="0"/>
            <Pose at="0.5" lower="-90" fist="on"/>
          </Animation>
          <Animation name="raise" length="1">
            <Pose at="0" upper="0" tail="5"/>
            <Pose at="1" like="bent" ease="Linear"/>
          </Animation>
          <Animation name="quick" like="raise" length="0.5">
            <Pose at="0" lower="10"/>
          </Animation>
        </Figure>
        """;

    readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    readonly string _former = DataFolders.Content;

    public FigureTests()
    {
        DataFolders.Content = _folder;
        Write("art/people/one.svg", Drawing);
        Write("skeletons/moves.xml", Moves);
        Write("skeletons/one.xml", "<Figure art='people/one' like='skeletons/moves'><Place name='held' part='lower' at='0 40' upright='true'/><Skin name='blue' colors='#FF0000 #0000FF'/></Figure>");
        Assets.Forget();
    }

    public override void Dispose()
    {
        base.Dispose();
        DataFolders.Content = _former;
        Directory.Delete(_folder, true);
    }

    void Write(string path, string text)
    {
        var file = Path.Combine(_folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    FigureRenderer Show()
    {
        var renderer = new SceneObject("one").Add<FigureRenderer>();
        renderer.Data = Assets.Load<FigureData>("skeletons/one");
        return renderer;
    }

    /// <summary>Where a part carries a point of the drawing.</summary>
    static Vector2 Place(Figure figure, string part, float x, float y)
    {
        var p = figure.PlaceOf(figure.Data.FindBone(part), new(x, y));
        return new(MathF.Round(p.X, 2), MathF.Round(p.Y, 2));
    }

    [Fact]
    public void Parts_turn_about_their_pivots_and_take_along_what_hangs_on_them()
    {
        var renderer = Show();
        var figure = renderer.Figure!;
        Assert.Equal(new(50, 140), Place(figure, "lower", 50, 140));   // the pose in the drawing is dropped
        renderer.Tracks!.Set(0, "raise", loop: false).Mix = 0;
        GameLoop.Play(1, 0.1);
        Assert.Equal(new(-40, 50), Place(figure, "lower", 50, 140));   // 90 degrees clockwise
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_animation_takes_over_another_one_at_its_own_pace()
    {
        var renderer = Show();
        renderer.Tracks!.Set(0, "quick", loop: false).Mix = 0;
        GameLoop.Play(0.25, 0.05);
        var figure = renderer.Figure!;
        var elbow = Place(figure, "upper", 50, 100);
        Assert.Equal(new(14.64f, 85.36f), elbow);   // half of 90 degrees after half of 0.5 seconds
    }

    [Fact]
    public void Queued_animations_follow_each_other_and_say_so()
    {
        var renderer = Show();
        var told = new List<string>();
        var tracks = renderer.Tracks!;
        tracks.Started += e => told.Add($"{e.Name} starts");
        tracks.Ended += e => told.Add($"{e.Name} ends");
        tracks.Completed += e => told.Add($"{e.Name} done");
        tracks.Set(0, "quick", loop: false);
        tracks.Queue(0, "wave", loop: true, delay: 0.3f).Started += _ => told.Add("mine");
        GameLoop.Play(0.7, 0.1);
        Assert.Equal(["quick starts", "quick done"], told);
        GameLoop.Play(1.3, 0.1);
        Assert.Equal(["quick ends", "wave starts", "mine", "wave done"], told.Skip(2));

        tracks.Clear(0);
        GameLoop.Play(0.1, 0.1);
        Assert.Null(tracks.GetCurrent(0));
        Assert.Equal(new(50, 140), Place(renderer.Figure!, "lower", 50, 140));
        Assert.Throws<ArgumentException>(() => tracks.Set(0, "wvae", true));
    }

    [Fact]
    public void An_animator_lays_one_animation_over_another()
    {
        Write("animators/one.xml", """
            <Animator><Bool name="Raise"/>
              <State name="Wave" figure="wave" loop="true"/>
              <Layer name="Arm">
                <State name="None"><Go to="Raise" when="Raise" mix="0.2"/></State>
                <State name="Raise" figure="raise"><Go to="None" when="not Raise" mix="0.2"/></State>
              </Layer>
            </Animator>
            """);
        Assets.Forget();
        var renderer = Show();
        var animator = renderer.SceneObject.Add<Animator>();
        animator.Controller = Assets.Load<AnimatorController>("animators/one");
        animator.Step(0.5f);
        Assert.Equal(1, animator.GetCurrentState().Length);
        Assert.Equal(new(90, 100), Place(renderer.Figure!, "lower", 50, 140));   // waved forwards

        animator.SetBool("Raise", true);
        animator.Step(2);
        Assert.Equal(new(0, 50), Place(renderer.Figure!, "upper", 50, 100));
        animator.SetBool("Raise", false);
        animator.Step(0.1f);
        var between = Place(renderer.Figure!, "upper", 50, 100);
        Assert.InRange(between.X, 10, 20);   // halfway back
        animator.Step(0.2f);
        Assert.Equal(new(50, 100), Place(renderer.Figure!, "upper", 50, 100));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Skins_are_joined_and_the_later_one_wins()
    {
        var data = Show().Data!;
        var (blue, held, lower) = (data.FindSkin("blue")!, data.FindSlot("held"), data.FindSlot("lower"));
        var mine = new FigureSkin("Runtime Skin");
        mine.Add(data.DefaultSkin);
        mine.Add(blue);
        Assert.Equal("people/one[FF0000=0000FF]#lower:fill", mine.Get(lower, "lower")!.Fill!.Name);

        var item = data.DefaultSkin.Get(held, "item")!.With(SpriteLibrary.Find("people/one"));
        mine.Set(held, "item", item);
        Assert.Equal(new Rect(0, 140, 100, -200), item.Area);   // its pivot, the middle of its foot, lies in the hand
        Assert.Null(data.DefaultSkin.Get(held, "item")!.Fill);
        mine.Remove(held, "item");
        Assert.Null(mine.Get(held, "item"));
        Assert.Null(data.FindSkin("green"));
    }

    [Fact]
    public void A_figure_that_is_let_go_takes_its_pictures_along_unless_another_one_shows_them()
    {
        Write("skeletons/twin.xml", "<Figure art='people/one' like='skeletons/moves'/>");
        Assets.Forget();
        var (one, twin) = (Assets.Load<FigureData>("skeletons/one")!, Assets.Load<FigureData>("skeletons/twin")!);
        var shown = new Figure(one);
        Assert.True(shown.IsReady && twin.DefaultSkin.IsReady);
        var arm = SpriteLibrary.Find("people/one#upper:fill");
        twin.LetGo();
        for (var frame = 0; frame < 3; frame++)
        {
            PictureLoader.Update();
            Assert.True(arm.IsReady);
            _ = shown.IsReady;   // as whoever draws it asks
        }
        one.LetGo();
        PictureLoader.Update();
        PictureLoader.Update();
        Assert.False(arm.IsReady);
        Assert.True(new Figure(one).IsReady && arm.IsReady);
    }

    [Fact]
    public void A_figure_that_is_let_go_while_it_is_made_ready_does_not_come_back()
    {
        var one = Assets.Load<FigureData>("skeletons/one")!;
        var arm = SpriteLibrary.Find("people/one#upper:fill");
        Graphics.IsLive = true;
        try
        {
            var preparing = one.PrepareAsync();
            Assert.False(preparing.IsCompleted);
            one.LetGo();
            GameLoop.Play(0.1);
            Assert.True(preparing.IsCompletedSuccessfully);
            PictureLoader.Finish();
            for (var frame = 0; frame < 3; frame++)
                PictureLoader.Update();
            Assert.False(arm.IsReady);
        }
        finally
        {
            Graphics.IsLive = false;
        }
    }

    [Fact]
    public void A_drawing_is_worn_in_the_colours_of_other_skins_which_reach_only_the_parts_it_names()
    {
        Write("art/people/cap.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 100 200'><g id='skull'><path d='M30 0h40v20h-40Z' fill='#FF0000'/></g></svg>");
        Write("skeletons/dressed.xml", """
            <Figure art='people/one' like='skeletons/moves'>
              <Skin name='mint' colors='#00FF00 #00FFCC'/>
              <Skin name='cap' art='people/cap' parts='upper' colors='mint, #FF0000 #FFFFFF'/>
            </Figure>
            """);
        Assets.Forget();
        var data = Assets.Load<FigureData>("skeletons/dressed")!;
        var cap = data.FindSkin("cap")!;
        Assert.Equal("people/cap[00FF00=00FFCC FF0000=FFFFFF]", cap.Picture);
        Assert.Equal(cap.Picture + "#skull:fill", cap.Get(data.FindSlot("skull"), "skull")!.Fill!.Name);
        Assert.Equal("people/one[00FF00=00FFCC FF0000=FFFFFF]#upper:fill", cap.Get(data.FindSlot("upper"), "upper")!.Fill!.Name);
        Assert.Null(cap.Get(data.FindSlot("lower"), "lower"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_steady_frame_with_many_figures_and_tweens_allocates_nothing()
    {
        Write("animators/one.xml", """
            <Animator><Float name="Speed"/>
              <State name="Wave" figure="wave" loop="true"><Change field="LocalScale" keys="0: 1; 0.5: 1.1; 1: 1"/><Go to="Raise" when="Speed above 1"/></State>
              <State name="Raise" figure="raise"/>
              <Layer name="Arm"><State name="Raise" figure="raise" loop="true"/></Layer>
            </Animator>
            """);
        Assets.Forget();
        var figures = new List<Figure>();
        for (var i = 0; i < 20; i++)
        {
            var renderer = Show();
            figures.Add(renderer.Figure!);
            if (i % 2 == 0)
                renderer.Tracks!.Set(0, "wave", loop: true);
            else
                renderer.SceneObject.Add<Animator>().Controller = Assets.Load<AnimatorController>("animators/one");
            renderer.SceneObject.Add<KinematicBody>();
            renderer.SceneObject.Add<CircleCollider>();
        }
        for (var i = 0; i < 50; i++)
            new SceneObject("o").Transform.LocalMoveTo(new(i, 1, 0), 0.1f).SetLoops(Tween.Endless, LoopKind.BackAndForth);
        using var surface = SkiaSharp.SKSurface.Create(new SkiaSharp.SKImageInfo(64, 64));
        var context = new DrawContext();
        context.Attach(surface.Canvas, new(64));

        void Frames(int count)
        {
            for (var i = 0; i < count; i++)
            {
                GameLoop.Tick(1.0 / 60);
                foreach (var figure in figures)
                    figure.Draw(context, Color.White);
                context.Flush();
            }
        }

        Frames(100);
        Assert.Equal(0, Allocation.By(() => Frames(50)));
    }

    [Theory]
    [InlineData("<Animation name='a'><Pose at='0' uper='3'/></Animation>", "no part \"uper\" in people/one; near: \"upper\"")]
    [InlineData("<Animation name='a'><Pose at='0' like='bnet'/></Animation>", "no pose \"bnet\"; near: \"bent\"")]
    [InlineData("<Animation name='a'><Pose at='0' fist='opne'/></Animation>", "cannot show \"opne\"")]
    [InlineData("<Animation name='a'><Pose at='0' upper='1 2 3 4'/></Animation>", "is no pose")]
    [InlineData("<Animation name='a' length='1'><Pose at='1.5' upper='3'/></Animation>", "the pose at 1.5 comes after the end")]
    [InlineData("<Skin name='a' colors='mnit'/><Skin name='mint' colors='#FF0000 #00FF00'/>", "\"mnit\" is neither a skin nor \"#OLD #NEW\"; near: \"mint\"")]
    public void Mistakes_in_a_figure_are_named(string content, string text)
    {
        Write("skeletons/wrong.xml", $"<Figure art='people/one' like='skeletons/moves'>{content}</Figure>");
        Assets.Forget();
        Assets.Load<FigureData>("skeletons/wrong")!.Prepare();
        Assert.Contains(text, Errors.Single());
    }

    [Theory]
    [InlineData("data-parent=\"lower\"", "data-parent=\"lowr\"", "something in people/one hangs on \"lowr\", which is neither drawn nor moved; near: \"lower\"")]
    [InlineData("id=\"upper\"", "id=\"uper\"", "nobody moves \"uper\" in people/one; near: \"upper\"")]
    public void A_part_that_would_stay_behind_is_named(string right, string wrong, string text)
    {
        Write("art/people/one.svg", Drawing.Replace(right, wrong));
        Assets.Load<FigureData>("skeletons/one")!.Prepare();
        Assert.Contains(Errors, error => error.Contains(text));
    }
}
