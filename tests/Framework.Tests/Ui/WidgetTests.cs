using System.Reactive.Disposables;
using Engine;
using SVCore;

namespace Framework.Tests.Ui;

public class WidgetTests : GameTest
{
    public sealed class WidgetStart : BaseState, IStartState
    {
        public Task StartGameAsync() => Task.CompletedTask;
    }

    public sealed class UIBoardContext : BaseUIContext;

    public sealed class PriceTag : BaseWidget
    {
        public int Activations, Ended;

        /// <summary>True makes another one as soon as the window opens.</summary>
        public bool HasPart;

        protected override void OnActivate()
        {
            Activations++;
            if (HasPart)
                new SceneObject("Part", Transform).Add<PriceTag>();
            OnDeactivateDisposables.Add(Disposable.Create(() => Ended++));
        }
    }

    readonly PriceTag _tag;

    public WidgetTests()
    {
        Write("windows/UIBoard", """
            <Rect><Canvas/><UIBoardContext/><Rect name="Side"><Rect name="Tag"><PriceTag/></Rect></Rect></Rect>
            """);
        StartGame(typeof(WidgetStart));
        _tag = CoreHub.ContextManager.Preload<UIBoardContext>().GetInChildren<PriceTag>(includeInactive: true)!;
    }

    static void Show(bool isShown)
    {
        if (isShown)
            CoreHub.ContextManager.Activate<UIBoardContext>();
        else
            CoreHub.ContextManager.Deactivate<UIBoardContext>();
        PlayFrames(2);
    }

    [Fact]
    public void A_widget_comes_and_goes_with_its_window()
    {
        Show(true);
        var token = _tag.GetOnDeactivateCancellationToken();
        Show(false);
        Assert.Equal((1, 1, true), (_tag.Activations, _tag.Ended, token.IsCancellationRequested));
        Assert.False(_tag.GetOnDeactivateCancellationToken().IsCancellationRequested);
        Show(true);
        Assert.Equal((2, 1), (_tag.Activations, _tag.Ended));
    }

    [Fact]
    public void A_widget_that_comes_while_the_window_opens_begins_with_it()
    {
        _tag.HasPart = true;
        Show(true);
        Assert.Equal((1, 1), (_tag.Activations, _tag.Transform.GetChild(0).Get<PriceTag>()!.Activations));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_widget_that_is_destroyed_ends_its_work_and_is_left_alone()
    {
        Show(true);
        var (shown, living) = (_tag.GetOnDeactivateCancellationToken(), _tag.GetOnDestroyCancellationToken());
        _tag.SceneObject.DestroyNow();
        Assert.True(shown.IsCancellationRequested && living.IsCancellationRequested);
        Show(false);
        Show(true);
        Assert.Equal((1, 1), (_tag.Activations, _tag.Ended));
        Assert.Empty(Errors);
    }
}
