using System.Diagnostics.CodeAnalysis;
using System.Linq;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.World;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// What a lesson can do: speak, point, light things, hold the game, and wait for the player. What an action takes is given back when its
/// result is disposed, and at the latest when the lesson ends. After that every action throws, which ends whoever still calls it.
/// </summary>
public sealed partial class TutorialActions(TutorialScenario scenario) : IDisposable
{
    /// <summary>Seconds without anything to look at after which the player can play on, whatever a lesson still waits for.</summary>
    const float LongestInputLock = 3;

    const string HintKey = "hint";
    const float HintHeight = 0.2f;   // world units over a thing

    /// <summary>What the lesson holds now and what stands in the player's way, such as light and pauses.</summary>
    readonly CompositeDisposable _held = [];

    /// <summary>What the lesson does to guests now.</summary>
    readonly CompositeDisposable _heldGuests = [];

    /// <summary>Locks of all input, which rest while the lesson is interrupted and hold again when the player comes back.</summary>
    readonly CompositeDisposable _inputHolds = [];

    /// <summary>Arrows that go with the line that is being said.</summary>
    readonly CompositeDisposable _hints = [];

    readonly object _inputOwner = new(), _pauseOwner = new();
    int _inputLocks, _pauseLocks;
    bool _isInputLocked;
    GameEvents? _events;
    IAgentHands? _hands;

    /// <summary>Counts what the lesson has done.</summary>
    public int Taken { get; private set; }

    TutorialContext Context => scenario.Context;

    public RestaurantContext Restaurant => field ??= CoreHub.ContextManager.Get<RestaurantContext>();

    /// <summary>
    /// Keeps the player from doing anything, even from pausing, while he looks on as the waiter does what he was sent for. When the lesson
    /// waits for something else, he soon plays on meanwhile: a guest may need him for a table.
    /// </summary>
    public IDisposable LockInput()
    {
        var pause = LockLevelPause();
        _inputLocks++;
        RefreshInputLock();
        var input = Hold(_inputHolds, Disposable.Create(() =>
        {
            _inputLocks--;
            RefreshInputLock();
        }));
        var handle = StableCompositeDisposable.Create(input, pause);
        EndInTimeAsync(handle).Forget();
        return handle;
    }

    async Task EndInTimeAsync(IDisposable inputLock)
    {
        for (var left = LongestInputLock; left > 0; await Wait.NextFrame(scenario.Token))
            if (GameSessionContext.Running?.AgentManager.HasWork(AgentType.Waiter) != true)
                left -= Time.UnscaledDelta;
        inputLock.Dispose();
    }

    /// <summary>Locks the input, or frees it when nothing asks for the lock or another state lies over the level.</summary>
    internal void RefreshInputLock()
    {
        var isLocked = _inputLocks > 0 && !scenario.IsInterrupted;
        if (isLocked == _isInputLocked)
            return;
        _isInputLocked = isLocked;
        if (isLocked)
            Context.Input.Disable(_inputOwner);
        else
            Context.Input.Enable(_inputOwner);
    }

    IDisposable LockLevelPause()
    {
        var handle = Hold(() =>
        {
            if (--_pauseLocks == 0)
                Context.GameFeatures.Unlock(_pauseOwner, GameFeature.LevelPause);
        });
        if (++_pauseLocks == 1)
            Context.GameFeatures.Lock(_pauseOwner, GameFeature.LevelPause);
        return handle;
    }

    /// <summary>Lets the level stand still. The first result that is disposed lets it go on, even if others still hold it.</summary>
    public IDisposable PauseModelTime()
    {
        var handle = Hold(static () => CoreHub.TimeTools.PauseModel(false));
        CoreHub.TimeTools.PauseModel(true);
        return handle;
    }

    /// <summary>Lets the player tap only the target from now on, and what else was allowed.</summary>
    public void AllowInput(object? target)
    {
        ThrowIfOver();
        if (ToSceneObject(target) is not { } o)
            return;
        InputLockFilter.Allow(o);
        (target as Client)?.View.WishView?.SetWhitelisted(true);
    }

    public void DisallowInput(object? target)
    {
        if (ToSceneObject(target) is not { } o)
            return;
        InputLockFilter.Disallow(o);
        (target as Client)?.View.WishView?.SetWhitelisted(false);
    }

    /// <summary>Lets the target stand in the light while all around grows dark.</summary>
    /// <param name="target">
    /// A scene object, anything on one, a guest with his wish, or several of them. Nothing happens for what is not there.
    /// </param>
    public IDisposable Highlight(object? target)
    {
        ThrowIfOver();
        if (target is IEnumerable<object> several)
            return new CompositeDisposable([.. several.Select(Highlight)]);
        var light = target is ILitBubble bubble ? LightBubble(bubble) : Highlighter.Hold(ToSceneObject(target));
        if (target is IClient client && client.View.IsAlive())
            light = StableCompositeDisposable.Create(light, HighlightWish(client));
        return Hold(light);
    }

    static IDisposable HighlightWish(IClient client) => LightBubble(client.View.WishView);

    static IDisposable LightBubble(ILitBubble? bubble)
    {
        if (bubble == null)
            return Disposable.Empty;
        bubble.SetHighlight(true);
        return Disposable.Create(() =>
        {
            if ((bubble as Component).IsAlive())
                bubble.SetHighlight(false);
        });
    }

    /// <summary>Lights the table at which the guest was given a seat.</summary>
    public IDisposable HighlightClientTable(IClient client) =>
        ClientTableId(client) is { Length: > 0 } id ? Highlight(GetPlacement<TableViewPlacement>(id)) : Disposable.Empty;

    /// <summary>The id of the guest's table. Null before he has one.</summary>
    public static string? ClientTableId(IClient client) => client.Wishes
        .Where(static wish => wish.Result is { Outcome: WishStep.Outcome.Success })
        .Select(static wish => wish.Result!.GetPayload<TableAssignmentPayload>()?.TableId)
        .FirstOrDefault(static id => id != null);

    /// <summary>Says a line and goes on at once. The line stays until the next one, or until <see cref="CloseSpeech"/>.</summary>
    public void ShowPhrase(DialogPhraseKey key, PhraseOptions options = PhraseOptions.None, CancellationToken token = default) =>
        ShowPhrase(null, key, options, token);

    /// <param name="target">The thing beside which the line stands.</param>
    /// <inheritdoc cref="ShowPhrase(DialogPhraseKey, PhraseOptions, CancellationToken)"/>
    public void ShowPhrase(
        Transform? target, DialogPhraseKey key, PhraseOptions options = PhraseOptions.None, CancellationToken token = default)
    {
        ThrowIfOver();
        if (!TryFindPhrase(key, out var phrase))
            return;
        var speech = CoreHub.ContextManager.Activate<UICharacterSpeechContext>();
        speech?.ShowShort(target, phrase, options, OrOwn(token), LockLevelPause().Dispose);
    }

    /// <summary>Finds a line. One that nobody has written is named in the log, for the player only notices that nobody speaks.</summary>
    bool TryFindPhrase(DialogPhraseKey key, [NotNullWhen(true)] out DialogPhrase? phrase)
    {
        if (Context.Databases.DialogsDB.TryGetPhrase(key, out phrase))
            return true;
        Log.Error($"\"{key.DialogId}\" has no line {key.Number} in content/databases/dialogs.xml; write <Phrase/> if nobody is to speak");
        return false;
    }

    public void CloseSpeech()
    {
        _hints.Clear();
        if (CoreHub.ContextManager.Contains<UICharacterSpeechContext>())
            CoreHub.ContextManager.Get<UICharacterSpeechContext>().Close();
    }

    /// <summary>
    /// Lets an arrow hang over something until the line is over that speaks of it. A machine shows an arrow of its own, which may go
    /// earlier.
    /// </summary>
    public void ShowHint(object? target)
    {
        ThrowIfOver();
        if (target is ProductionMachineViewPlacement machine)
        {
            machine.ShowHint();
            _hints.Add(Disposable.Create(machine.HideHint));
        }
        else if (FindHintPoint(target) is { } point)
            HangArrow(point, ToSceneObject(target)?.Transform as RectTransform);
    }

    /// <param name="element">What the arrow points at, when that belongs to a window.</param>
    void HangArrow(Vector3 point, RectTransform? element)
    {
        if (CoreHub.FloatingHintManager.Get<UIFloatingHint>(HintKey)?.SpawnBackgrounded(0) is not { } arrow)
            return;
        arrow.LaunchAnimator(1).MoveInWorld(point);
        if (element != null)
            KeepOnScreen(arrow, element);
        _hints.Add(Highlighter.Hold(arrow.SceneObject, isDark: false));
        _hints.Add(Disposable.Create(() =>
        {
            if (arrow.IsAlive() && !arrow.IsReleased)
                arrow.Release();
        }));
    }

    /// <summary>Lets the arrow point up from below at what lies so high that nobody would see an arrow over it.</summary>
    static void KeepOnScreen(FloatingHint arrow, RectTransform element)
    {
        var highest = arrow.UiCamera!.ViewportToWorld(Vector3.One).Y - arrow.RoomAbove * arrow.Transform.WorldScale.Y;
        if (arrow.Transform.Position.Y <= highest)
            return;
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetWorldCorners(corners);
        arrow.Transform.Position = arrow.Transform.Position with { Y = corners[0].Y };
        arrow.Transform.LocalScale = new(1, -1, 1);
    }

    static Vector3? FindHintPoint(object? target) => target switch
    {
        ILitBubble bubble => CoreHub.FloatingHintManager.TransformToWorld(bubble.BubblePoint),
        IHintPointSource source => source.GetHintPoint()?.Position,
        _ => ToSceneObject(target)?.Transform switch
        {
            null => null,
            RectTransform place => CoreHub.FloatingHintManager.ScreenToWorld(place.Position),
            var place => place.Position + new Vector3(0, HintHeight, 0),
        },
    };

    /// <summary>Lets time go faster or slower for one guest.</summary>
    public IDisposable SetClientTimeScale(IClient client, float scale)
    {
        var handle = Hold(() => client.SetTimeScale(1));
        client.SetTimeScale(scale);
        return handle;
    }

    /// <summary>
    /// Keeps guests from losing their patience, also those who wish for something only later. Wishes that were held stay without a limit.
    /// </summary>
    public IDisposable HoldPatience() => Begin(async (token, ending) =>
    {
        var session = await WaitForSessionAsync(token);
        foreach (var client in ClientsOf(session))
            if (client.CurrentWish?.PatienceTimer is { IsDisposed: false } timer)   // disposed when the guest was served just now
                timer.SetInfinite();
        ending.Add(session.Events.OnClientWishBinded.Subscribe(static bound => bound.Wish.PatienceTimer?.SetInfinite()));
    });

    /// <summary>Lets the waiter throw things away at no cost, for the player does so because he was asked to.</summary>
    public IDisposable ForgiveDrops() => Begin(static async (token, ending) =>
    {
        var goals = (await WaitForSessionAsync(token)).Targets!;
        goals.ForgivesDrops = true;
        ending.Add(Disposable.Create(() => goals.ForgivesDrops = false));
    });

    /// <summary>
    /// Stops the timers of what guests do now. When the result is disposed, they are done at once with what they were busy with; those who
    /// wait to be served go on waiting.
    /// </summary>
    public IDisposable HoldWishTimers() => Begin(async (token, ending) =>
    {
        var clients = ClientsOf(await WaitForSessionAsync(token));
        foreach (var client in clients)
            if (client.CurrentWish?.ActiveTimer is { IsDisposed: false } timer)
                timer.SetInfinite();
        ending.Add(Disposable.Create(() =>
        {
            foreach (var client in clients)
            {
                if (!client.IsAlive() || client.CurrentWish is not { ActiveTimer: { IsDisposed: false } timer } wish)
                    continue;
                if (timer != wish.PatienceTimer)
                    timer.Expire();
            }
        }));
    });

    /// <summary>Seats the first guest of the level at a table. Guests who are there already go, and come anew.</summary>
    public async Task SetFirstClientTable(string tableId, CancellationToken token)
    {
        if ((await WaitForSessionAsync(token)).Clients is not { Sequence: { Nodes: [var first, ..] } sequence } clients)
            return;
        first.AutoTableId = tableId;
        clients.Restart(sequence);
    }

    /// <returns>Null where the restaurant has no such machine.</returns>
    public ProductionMachineViewPlacement? FindMachinePlacement(EquipmentType code) =>
        GetPlacements<ProductionMachineViewPlacement>().FirstOrDefault(machine => machine.Code == code);

    /// <summary>True while the player has no lives to lose yet.</summary>
    public bool IsBeforeLivesLevel => Context.Progress.Current.Value <= PlayerModel.LivesFromLevel;

    /// <summary>Gives back all that stands in the player's way, though the lesson goes on.</summary>
    internal void LetGo()
    {
        MakeWay();
        _inputHolds.Clear();
    }

    /// <summary>Makes way for a state from which the player comes back. Locks of all input hold again then.</summary>
    internal void MakeWay()
    {
        _held.Clear();
        CloseSpeech();
    }

    public void Dispose()
    {
        _held.Dispose();
        _inputHolds.Dispose();
        _heldGuests.Dispose();
        CloseSpeech();
    }

    static List<Client> ClientsOf(GameSessionContext session)
    {
        var clients = new List<Client>();
        session.Clients?.CopyClientsTo(clients);
        return clients;
    }

    static SceneObject? ToSceneObject(object? target)
    {
        var found = target switch
        {
            IClient client => client.View.IsAlive() ? client.View.SceneObject : null,
            Component component => component.IsAlive() ? component.SceneObject : null,
            _ => target as SceneObject,
        };
        return found.IsAlive() ? found : null;
    }

    /// <summary>A token to wait with. Who brings none waits until the lesson ends.</summary>
    CancellationToken OrOwn(CancellationToken token) => token.CanBeCanceled ? token : scenario.Token;

    void ThrowIfOver()
    {
        scenario.Token.ThrowIfCancellationRequested();
        Taken++;
    }

    IDisposable Hold(Action release) => Hold(Disposable.Create(release));

    IDisposable Hold(IDisposable held) => Hold(_held, held);

    IDisposable Hold(CompositeDisposable bag, IDisposable held)
    {
        ThrowIfOver();
        bag.Add(held);
        return Disposable.Create(() => bag.Remove(held));   // which disposes it
    }

    /// <summary>Does something to the guests in the background until the result is disposed.</summary>
    IDisposable Begin(Func<CancellationToken, CompositeDisposable, Task> work)
    {
        ThrowIfOver();
        var ending = new CompositeDisposable();
        var cancellation = new CancellationDisposable();
        ending.Add(cancellation);
        _heldGuests.Add(ending);
        work(cancellation.Token, ending).Forget();
        return Disposable.Create(() => _heldGuests.Remove(ending));
    }
}
