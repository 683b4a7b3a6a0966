using Binding;
using Binding.Base;
using Core.Bindings.Components;
using Engine;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Ui;

public class GameBindingTests : GameTest
{
    class Model : BaseBindingBehaviourTarget
    {
        public IProperty? Value;
    }

    readonly SceneObject _place;
    readonly Model _target;

    public GameBindingTests()
    {
        _place = new("Place", null, typeof(RectTransform));
        _place.SetActive(false);
        _target = _place.Add<Model>();
        new SceneObject("Sounds").Add<SoundController>();
    }

    RectTransform Area => (RectTransform)_place.Transform;

    T Bind<T>(IProperty property, Action<T>? setUp = null) where T : BaseBinding
    {
        _target.Value = property;
        var binding = _place.Add<T>();
        binding.Path = "Value";
        setUp?.Invoke(binding);
        _place.SetActive(true);
        return binding;
    }

    static void Author(object owner, string field, object? value) => AuthoredField.Find(owner.GetType(), field)!.Set(owner, value);

    [Fact]
    public void A_frame_grows_with_its_rows()
    {
        var rows = new IntProperty(3);
        Bind<RectHeightByCountBinding>(rows, b => b.ItemHeight = 100);
        Assert.Equal(300, Area.Rect.Height);
        rows.SetValue(5, true);
        GameLoop.Play(0.1);
        Assert.InRange(Area.Rect.Height, 301, 499);
        GameLoop.Play(0.3);
        Assert.Equal(500, Area.Rect.Height);
    }

    [Fact]
    public void A_panel_fades_in_real_time_and_is_switched_off_when_it_is_gone()
    {
        Time.Scale = 0;
        var panel = new SceneObject("Panel", _place.Transform, typeof(CanvasGroup));
        var isOpen = new BoolProperty();
        Bind<CanvasGroupFadeBinding>(isOpen, b => b.OverrideTarget = panel);
        Assert.False(panel.ActiveSelf);
        isOpen.Value = true;
        Assert.Equal((true, 0f), (panel.ActiveSelf, panel.Get<CanvasGroup>()!.Alpha));
        GameLoop.Play(0.2);
        Assert.Equal(1, panel.Get<CanvasGroup>()!.Alpha);

        isOpen.Value = false;
        GameLoop.Play(0.05);
        isOpen.Value = true;   // the fade that would have switched it off is dead
        GameLoop.Play(0.3);
        Assert.Equal((true, 1f), (panel.ActiveSelf, panel.Get<CanvasGroup>()!.Alpha));
        isOpen.Value = false;
        GameLoop.Play(0.2);
        Assert.False(panel.ActiveSelf);
    }

    [Fact]
    public void A_rectangle_hangs_on_a_point_or_slides_between_edges()
    {
        var room = new SceneObject("Room", null, typeof(RectTransform));
        ((RectTransform)room.Transform).SizeDelta = new(400, 300);
        _place.Transform.SetParent(room.Transform, false);
        (Area.AnchorMin, Area.AnchorMax) = (new(0.1f, 0), new(0.9f, 1));
        Bind<PointAnchorBinding>(new FloatProperty(0.25f), b => b.Axis = PointAnchorBinding.AnchorAxis.Y).DestroyNow();
        Assert.Equal((new Vector2(0.1f, 0.25f), new Vector2(0.1f, 0.25f)), (Area.AnchorMin, Area.AnchorMax));

        _place.SetActive(false);
        (Area.AnchorMin, Area.AnchorMax, Area.SizeDelta) = (new(0.5f, 0), new(0.5f, 0), new(100, 50));
        var height = new FloatProperty();
        Bind<VerticalAlignmentBinding>(height, b =>
        {
            Author(b, "topPadding", 20f);
            Author(b, "bottomPadding", 10f);
        });
        Assert.Equal(10, Area.AnchoredPosition.Y);
        height.Value = 1;
        Assert.Equal(230, Area.AnchoredPosition.Y);   // its top is 20 below the edge
    }

    [Fact]
    public void Movements_of_content_run_wait_and_start_late()
    {
        var tween = _place.Add<TweenAnimation>();
        (_place.Transform.LocalScale, var runs) = (new(0.5f), new BoolProperty());
        Bind<TweenAnimationEnabledBinding>(runs);
        GameLoop.Play(0.5);
        Assert.Equal(0.5f, _place.Transform.LocalScale.X);
        runs.Value = true;
        GameLoop.Play(1.1);
        Assert.Equal(1, _place.Transform.LocalScale.X);
        runs.Value = false;
        Assert.Equal((0.5f, false), (_place.Transform.LocalScale.X, tween.IsPlaying));
    }

    [Fact]
    public void A_movement_is_played_again_after_as_long_as_the_property_says()
    {
        Author(_place.Add<TweenAnimation>(), "playsOnStart", false);
        _place.Transform.LocalScale = new(0.5f);
        var wait = new FloatProperty(1);
        Bind<TweenDelayedPlayBinding>(wait);
        GameLoop.Play(2.5);
        Assert.Equal(0.5f, _place.Transform.LocalScale.X);
        foreach (float seconds in new[] { 0.5f, 0.25f })
        {
            wait.Value = seconds;
            GameLoop.Play(seconds - 0.05);
            Assert.Equal(0.5f, _place.Transform.LocalScale.X);
            GameLoop.Play(1.2);
            Assert.Equal(1, _place.Transform.LocalScale.X);
        }
    }

    [Fact]
    public void Each_announcement_of_a_template_makes_a_new_copy()
    {
        var template = new SceneObject("Card");
        var content = new Property<SceneObject?>(template);
        Bind<SceneObjectBinding>(content);
        var first = _place.Find("Card");
        _target.ForceUpdateProperties();
        Assert.False(first!.IsActive);
        GameLoop.Tick(0.02);
        Assert.True(first.IsDestroyed);
        Assert.Equal(1, _place.Transform.ChildCount);
        content.Value = null;
        GameLoop.Tick(0.02);
        Assert.Equal(0, _place.Transform.ChildCount);
    }

    [Fact]
    public void What_appears_late_is_hidden_again_by_every_announcement()
    {
        Time.Scale = 0;
        var isReady = new BoolProperty(true);
        Bind<VisibilityDelayedBinding>(isReady, b => Author(b, "delayInSeconds", 2f));
        GameLoop.Play(1.9);
        Assert.False(_place.ActiveSelf);
        GameLoop.Play(0.2);
        Assert.True(_place.ActiveSelf);

        isReady.SetValueAndMarkDirty(true, false);
        GameLoop.Play(1);
        isReady.Value = false;
        GameLoop.Play(2);
        Assert.False(_place.ActiveSelf);
        isReady.Value = true;
        _place.Get<VisibilityDelayedBinding>()!.DestroyNow();
        GameLoop.Play(3);
        Assert.False(_place.ActiveSelf);
        Assert.Empty(Logged);
    }

    [Theory]
    [InlineData(1, "idle")]
    [InlineData(2, "run")]
    [InlineData(7, null)]
    public void A_figure_repeats_the_animation_of_its_number(int number, string? animation)
    {
        var figure = _place.Add<FigureGraphic>();
        figure.Data = Assets.Load<FigureData>("skeletons/waiter");
        var state = new IntProperty(1);
        Bind<SkeletonViewIntBinding>(state, b => b.Animations = [new() { Value = 1, Animation = "idle" }, new() { Value = 2, Animation = "run" }]);
        state.Value = number;
        GameLoop.Tick(0.02);
        Assert.Equal(animation, figure.Tracks!.GetCurrent(0)?.Name);
    }

    class Loop : SoundEventBoolBinding
    {
        public EventInstance Heard => Sound;
    }

    class Worker : SkeletonViewBoolBinding
    {
        public (bool Positive, bool Negative) Heard => (PositiveInstance!.IsPlaying, NegativeInstance!.IsPlaying);
    }

    static void AddSounds() => SoundSystem.AddEvents(
        new EventDescription { Path = "event:/Loop", Seconds = 1, Loops = true, Fade = 0.1f },
        new EventDescription { Path = "event:/Steps", Seconds = 9, Fade = 0.1f });

    [Fact]
    public void A_sound_plays_while_a_switch_is_on_and_its_window_is_open()
    {
        AddSounds();
        var isOn = new BoolProperty(true);
        var loop = Bind<Loop>(isOn, b => b.Event = new("event:/Loop"));
        GameLoop.Play(0.5);
        Assert.Equal(PlaybackState.Playing, loop.Heard.PlaybackState);
        isOn.Value = false;
        GameLoop.Play(0.2);
        Assert.Equal(PlaybackState.Stopped, loop.Heard.PlaybackState);
        isOn.Value = true;
        GameLoop.Play(0.2);
        foreach (var isOpen in (bool[])[false, true])
        {
            _place.SetActive(isOpen);
            GameLoop.Play(0.2);
            Assert.Equal(isOpen ? PlaybackState.Playing : PlaybackState.Stopped, loop.Heard.PlaybackState);
        }
        _place.DestroyNow();
        GameLoop.Play(0.2);
        Assert.False(loop.Heard.IsValid);
    }

    [Fact]
    public void An_unknown_sound_is_logged_and_tried_again()
    {
        var isOn = new BoolProperty(true);
        var loop = Bind<Loop>(isOn, b => b.Event = new("event:/Loop"));
        Assert.Single(Logged, text => text.Contains("no sound event"));
        AddSounds();
        isOn.SetValueAndMarkDirty(false, false);
        isOn.Value = true;
        Assert.True(loop.Heard.IsValid);
    }

    [Fact]
    public void The_sound_of_an_animation_follows_the_figure()
    {
        AddSounds();
        _place.Add<FigureGraphic>().Data = Assets.Load<FigureData>("skeletons/waiter");
        var runs = new BoolProperty(true);
        var worker = Bind<Worker>(runs, b => (b.PositiveAnimation, b.PositiveSound, b.NegativeAnimation, b.NegativeSound) =
            ("run", new("event:/Steps"), "idle", new("event:/Loop")));
        GameLoop.Play(0.2);
        Assert.Equal((true, false), worker.Heard);
        runs.Value = false;
        GameLoop.Play(0.3);
        Assert.Equal((false, true), worker.Heard);
        _place.SetActive(false);
        GameLoop.Play(0.3);
        Assert.Equal((false, false), worker.Heard);
    }

    [Fact]
    public void Places_are_told_to_the_view_model()
    {
        var list = new TransformListProperty();
        Bind<TransformListBinding>(list, b => b.List = [_place.Transform]).DestroyNow();
        Assert.Equal([_place.Transform], list.Value!);

        _place.SetActive(false);
        var landing = new ParticleTargetProperty();
        Bind<ParticleTargetBinding>(landing, b => Author(b.Data, "target", _place.Transform)).DestroyNow();
        Assert.True(landing.Value!.IsActive);

        _place.SetActive(false);
        var animator = new TextAnimatorProperty();
        _place.Add<TextAnimator>();
        Bind<TextAnimatorBinding>(animator);
        Assert.Equal(_place.Get<TextAnimator>(), animator.Value);
    }

    [Fact]
    public void Neighbours_on_the_object_get_their_values()
    {
        var hint = new LevelTaskHintProperty();
        Bind<HintContentBinding>(hint).DestroyNow();
        _place.SetActive(false);
        hint.Value = ((RectTransform)new SceneObject("Picture", null, typeof(RectTransform)).Transform, new("Tasks", "serve"));
        Bind<HintContentBinding>(hint).DestroyNow();
        Assert.NotNull(_place.Find("Picture"));

        _place.SetActive(false);
        Bind<ParticleTargetComponentBinding>(new IntProperty((int)CurrencyTypeEnum.Hard));
        Assert.Equal(CurrencyTypeEnum.Hard, _place.Get<ParticleTarget>()!.Type);
    }
}
