using System.Linq;
using System.Reactive.Disposables;
using System.Reactive.Threading.Tasks;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Equipment;
using Game.Level;
using Game.Ui;
using Game.World;
using SVCore;
using Observable = System.Reactive.Linq.Observable;

namespace Game.Tutorial;

// What the player is asked to do, and waiting for it.
public sealed partial class TutorialActions
{
    /// <summary>Milliseconds in which nobody can have read a line. A tap within them means something else.</summary>
    const int UsualInputBlock = 200;

    /// <summary>Seconds for which a lesson looks for what it speaks of.</summary>
    const float Patience = 15;

    /// <summary>Seconds after which a thing that cannot be seen counts as gone.</summary>
    const float SecondsUntilGone = 1;

    /// <summary>Waits while another state lies over the level: a pause may have been on its way when the lesson was to go on.</summary>
    async Task WaitForPlayerAsync(CancellationToken token)
    {
        while (scenario.IsInterrupted)
            await Wait.NextFrame(OrOwn(token));
    }

    /// <summary>Waits until the player has tapped anywhere. Nothing else hears that tap.</summary>
    public async Task WaitForTapAsync(CancellationToken token, int inputBlockMs = UsualInputBlock)
    {
        ThrowIfOver();
        await WaitForPlayerAsync(token);
        using var noInput = Context.Input.Disable(this);
        await Wait.UnscaledSeconds(inputBlockMs / 1000f, token);
        await Context.Input.WaitForClickAsync(token);
        await Wait.LastUpdate(token);
    }

    /// <summary>
    /// Says a line until the player has tapped. A tap while the line is still being said shows the rest of it first. A line without words
    /// asks for no tap.
    /// </summary>
    public Task ShowPhraseAsync(DialogPhraseKey key, PhraseOptions options = PhraseOptions.None, int inputBlockMs = UsualInputBlock,
        CancellationToken token = default) => ShowPhraseAsync(null, key, options, inputBlockMs, token);

    /// <param name="target">The thing beside which the line stands.</param>
    /// <inheritdoc cref="ShowPhraseAsync(DialogPhraseKey, PhraseOptions, int, CancellationToken)"/>
    public async Task ShowPhraseAsync(Transform? target, DialogPhraseKey key, PhraseOptions options = PhraseOptions.None,
        int inputBlockMs = UsualInputBlock, CancellationToken token = default)
    {
        await WaitForPlayerAsync(token);
        if (!HasWords(key))
            return;
        ShowPhrase(target, key, options | PhraseOptions.TapToContinueLabel, token);
        do
            await WaitForTapAsync(OrOwn(token), inputBlockMs);
        while (CoreHub.ContextManager.Get<UICharacterSpeechContext>().ShowRest());
        CloseSpeech();
    }

    bool HasWords(DialogPhraseKey key)
    {
        ThrowIfOver();
        return TryFindPhrase(key, out var phrase) && !phrase.Message.IsEmpty;
    }

    /// <summary>Says a line, shows the thing of which it speaks, and waits until the player has tapped that thing.</summary>
    /// <param name="target"><inheritdoc cref="HighlightAndWaitClickAsync" path="/param[@name='target']"/></param>
    /// <param name="pauseModelTime"><inheritdoc cref="HighlightAndWaitClickAsync" path="/param[@name='pauseModelTime']"/></param>
    public async Task AskForTapAsync(DialogPhraseKey key, object? target, CancellationToken token,
        PhraseOptions options = PhraseOptions.None, bool pauseModelTime = false)
    {
        await WaitForPlayerAsync(token);
        ShowPhrase(key, options, token);
        await HighlightAndWaitClickAsync(target, token, dark: true, finger: true, pauseModelTime: pauseModelTime);
        CloseSpeech();
    }

    public async Task WaitForLoadingScreenAsync(CancellationToken token)
    {
        ThrowIfOver();
        using var noInput = Context.Input.Disable(scenario);
        await Wait.While(static () => CoreHub.LoadingScreen.IsActive, token);
    }

    /// <summary>
    /// Waits in the main menu until the player has seen all that the last level has brought: coins, presents, and points for events.
    /// </summary>
    public async Task WaitForRewardsAsync(CancellationToken token)
    {
        const WindowPriority turn = WindowPriority.MainMenuTutorial;
        using var noInput = LockInput();
        using var place = CoreHub.GameScheduler.Schedule(static () => Task.CompletedTask, turn, ScheduledTaskFlags.None);
        await Wait.While(static () => CoreHub.GameScheduler.IsScheduled(turn), token);
    }

    /// <summary>Finds the first thing with a tag in a window that is shown. A lesson that does not find it ends.</summary>
    public Task<SceneObject> FindTaggedAsync(string tag, CancellationToken token) =>
        FindAsync(() => ContextedTags.GetFirstVisibleWindowElement(tag), $"\"{tag}\"", token);

    /// <summary>Waits until the getter finds something in a window. A lesson that does not find it ends.</summary>
    public Task<SceneObject> WaitForContextObjectAsync<T>(Func<T, SceneObject?> getter, CancellationToken token = default)
        where T : BaseContext
    {
        var context = CoreHub.ContextManager.Get<T>();
        return FindAsync(() => getter(context), $"something in {typeof(T).Name}", token);
    }

    /// <summary>
    /// Looks for something until it is there. After a while in vain the lesson ends; the time in which the game goes from one state to
    /// another does not count.
    /// </summary>
    /// <param name="what">Names for the log what is looked for.</param>
    public async Task<T> FindAsync<T>(Func<T?> find, string what, CancellationToken token) where T : class
    {
        ThrowIfOver();
        for (var left = Patience; ; await Wait.Update(token))
        {
            if (find() is { } found && Alive.Check(found))
                return found;
            if (Context.States.IsBusy || CoreHub.LoadingScreen.IsActive)
                continue;
            left -= Time.UnscaledDelta;
            if (left <= 0)
                throw new LessonLostException(what);
        }
    }

    /// <summary>
    /// Shows the player what to tap, and waits until he has done so. When the target goes meanwhile, the lesson ends. When it is a guest
    /// who no longer wants what he was to be tapped for, the lesson goes on.
    /// </summary>
    /// <param name="target">
    /// A guest, a placement, anything else in a scene, or the tag of a thing in a window. Of an array, the player taps whatever he likes,
    /// and the finger points at the first. When nothing is there, he can tap anywhere.
    /// </param>
    /// <param name="dark">The target stands in the light, and all around is dark.</param>
    /// <param name="finger">A finger points at the target.</param>
    /// <param name="dontUseInputBlock">Other things can be tapped too. Without light and finger they always can.</param>
    /// <param name="pauseModelTime">The level stands still until the player has tapped.</param>
    public async Task HighlightAndWaitClickAsync(object? target, CancellationToken token, bool dark = false, bool finger = false,
        bool dontUseInputBlock = false, bool pauseModelTime = false)
    {
        ThrowIfOver();
        await WaitForPlayerAsync(token);
        if (target is string tag)
            target = await FindTaggedAsync(tag, token);
        if (target is object[] several)
        {
            await WaitForFirstAsync(over => Array.ConvertAll(several, one => AskForOneAsync(one, over)), token);
            return;
        }
        if (ToSceneObject(target) is not { } o)
        {
            await WaitForTapAsync(token);
            return;
        }
        object[] targets = [target!, .. GetAlternativeTargets(target!)];
        using var shown = Show(target!, o, targets, dark, finger, !dontUseInputBlock && (dark || finger), pauseModelTime);
        await WaitForFirstAsync(
            over => [.. targets.Select(one => WaitForClickAsync(one, over)), WaitUntilGoneAsync(target!, o, over)], token);

        Task AskForOneAsync(object one, CancellationToken over) =>
            HighlightAndWaitClickAsync(one, over, dark, finger && one == several[0], dontUseInputBlock, pauseModelTime);
    }

    /// <summary>Begins several tasks and waits until the first of them is over. The others are cancelled.</summary>
    static async Task WaitForFirstAsync(Func<CancellationToken, Task[]> begin, CancellationToken token)
    {
        using var over = CancellationTokenSource.CreateLinkedTokenSource(token);
        try
        {
            await await Task.WhenAny(begin(over.Token));
        }
        finally
        {
            over.Cancel();
        }
    }

    /// <summary>Finds the table that the player can tap instead of a guest who sits there alone.</summary>
    static TableViewPlacement[] GetAlternativeTargets(object target)
    {
        if (target is not Client client || CoreHub.ContextManager.Get<GameSessionContext>().Tables is not { } tables)
            return [];
        if (!tables.TryGetClientTable(client.Id, out var table, out var state) || state != TableSlotState.Seated)
            return [];
        return tables.CountSeated(table!.Id) == 1 ? [table] : [];
    }

    IDisposable Show(object target, SceneObject o, object[] targets, bool dark, bool finger, bool restrictsInput, bool pausesModel)
    {
        var shown = new CompositeDisposable();
        try
        {
            if (pausesModel)
            {
                shown.Add(PauseModelTime());
                CoreHub.SoundController.SetPreset(SoundPreset.FullscreenEffect);
                shown.Add(Hold(static () => CoreHub.SoundController.SetPreset(SoundPreset.Normal)));
            }
            if (dark)
                shown.Add(Highlight(target));
            if (finger)
            {
                shown.Add(PointAt(o.Transform, dark));
                // A guest is tapped on his bubble, which may still be on its way.
                if (target is Client { View.WishView: { } wish })
                    shown.Add(wish.BubbleTransform.Subscribe(bubble => TutorialFinger.Instance?.SetTarget(bubble ?? o.Transform)));
            }
            if (restrictsInput)
            {
                shown.Add(LockLevelPause());   // in a pause nothing could be tapped
                foreach (var one in targets)
                    AllowInput(one);
                shown.Add(Hold(() => Array.ForEach(targets, DisallowInput)));
            }
            return Hold(shown);
        }
        catch
        {
            shown.Dispose();
            throw;
        }
    }

    /// <summary>Lets the finger press on the target.</summary>
    /// <param name="isLit">The finger stands in the light too.</param>
    public IDisposable PointAt(Transform target, bool isLit = false)
    {
        ThrowIfOver();
        if (TutorialFinger.Instance is not { } finger)
            return Disposable.Empty;
        finger.SetTarget(target);
        finger.SetWorkMode(TutorialFinger.AnimationModeEnum.Press, TutorialFinger.RenderModeEnum.Hand);
        var light = isLit ? Highlighter.Hold(finger.SceneObject) : Disposable.Empty;
        return Hold(() =>
        {
            light.Dispose();
            if (finger.IsAlive())
                finger.SetTarget(null);
        });
    }

    Task WaitForClickAsync(object target, CancellationToken token) => target switch
    {
        Client client => WaitForGuestAsync(client, token),
        BaseViewPlacement { ShownView: { } view } =>
            FirstAsync(handler => view.OnClick += handler, handler => view.OnClick -= handler, token),
        _ => WaitForElementAsync(ToSceneObject(target)!, token),
    };

    /// <summary>Waits until a guest has been tapped, or does not want any more what he was to be tapped for.</summary>
    static async Task WaitForGuestAsync(Client client, CancellationToken token)
    {
        var wish = client.CurrentWish;
        using var answered = CancellationTokenSource.CreateLinkedTokenSource(token);
        var tapped = FirstAsync(
            handler => client.View.OnWishClickHandled += handler, handler => client.View.OnWishClickHandled -= handler, answered.Token);
        await await Task.WhenAny(tapped, Wait.Until(WantsSomethingElse, answered.Token));
        answered.Cancel();

        bool WantsSomethingElse() => client.IsAlive()
            && (client.CurrentWish != wish || wish is not { IsAuxiliary: false, State: WishStep.WishState.Process });
    }

    /// <summary>
    /// Waits until the player uses an element: its button, else its trigger, else its field for text. Where it has none of them, any tap
    /// does.
    /// </summary>
    Task WaitForElementAsync(SceneObject element, CancellationToken token)
    {
        if (element.GetInChildren<Button>() is { } button)
            return button.Clicked.Next(token);
        if (element.GetInChildren<EventTrigger>() is { } trigger)
            return trigger.On(EventTriggerType.PointerDown).Next(token);
        if (element.GetInChildren<InputField>() is { } field)
            return field.Selected.Next(token);
        return WaitForTapAsync(token);
    }

    static Task FirstAsync(Action<Action> add, Action<Action> remove, CancellationToken token) =>
        Observable.FromEvent(add, remove).Take(1).ToTask(token);

    /// <summary>Ends the lesson when its target has gone, for nobody can tap what is not there.</summary>
    static async Task WaitUntilGoneAsync(object target, SceneObject o, CancellationToken token)
    {
        for (var missing = 0f; missing < SecondsUntilGone; await Wait.NextFrame(token))
        {
            var isThere = o.IsAlive() && o.IsActive && target is not BaseViewPlacement { IsViewInstantiated: false };
            missing = isThere ? 0 : missing + Time.UnscaledDelta;
        }
        throw new LessonLostException("what it speaks of, and which has gone");
    }
}
