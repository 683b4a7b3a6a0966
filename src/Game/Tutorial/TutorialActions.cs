using System.Linq;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.World;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// What a lesson can do: speak, point, light things, hold the game, and wait for the player. What it takes is given back when the result is
/// disposed, and at the latest when the lesson ends. After that every action ends whoever still calls it.
/// </summary>
public sealed partial class TutorialActions(TutorialScenario scenario) : IDisposable
{
    /// <summary>Of real time. Whatever a lesson waits for, the player is not kept from playing for longer.</summary>
    public const float LongestInputLock = 15;

    const string HintKey = "hint";
    const float HintHeight = 0.2f;   // world units over a thing

    /// <summary>All that is held now: what stands in the player's way, and what only concerns guests.</summary>
    readonly CompositeDisposable _held = [], _heldGuests = [];

    /// <summary>They rest while the lesson is interrupted, and hold again when the player comes back.</summary>
    readonly CompositeDisposable _inputHolds = [];

    /// <summary>Arrows that go with the line that is being said.</summary>
    readonly CompositeDisposable _hints = [];

    readonly object _inputOwner = new(), _pauseOwner = new();
    int _inputLocks, _pauseLocks;
    bool _isInputLocked;
    GameEvents? _events;
    IAgentHands? _hands;
    ProductionMachineViewPlacement? _hintedMachine;

    /// <summary>How often the lesson has done something.</summary>
    public int Taken { get; private set; }

    TutorialContext Context => scenario.Context;

    public RestaurantContext Restaurant => field ??= CoreHub.ContextManager.Get<RestaurantContext>();

    /// <summary>The player can do nothing for a moment, not even pause.</summary>
    public IDisposable LockInput()
    {
        var pause = LockLevelPause();
        _inputLocks++;
        RefreshInputLock();
        return StableCompositeDisposable.Create(Hold(_inputHolds, Disposable.Create(() =>
        {
            _inputLocks--;
            RefreshInputLock();
        })), pause);
    }

    /// <summary>Nothing is locked in a state that comes over the level.</summary>
    internal void RefreshInputLock()
    {
        var isLocked = _inputLocks > 0 && !scenario.IsInterrupted;
        if (isLocked == _isInputLocked)
            return;
        _isInputLocked = isLocked;
        if (isLocked)
            Context.Input.Disable(_inputOwner, LongestInputLock);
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

    /// <summary>Whoever lets the level go on first lets it go on for all.</summary>
    public IDisposable PauseModelTime()
    {
        var handle = Hold(static () => CoreHub.TimeTools.PauseModel(false));
        CoreHub.TimeTools.PauseModel(true);
        return handle;
    }

    /// <summary>From now on the player can tap only this, and what else was allowed.</summary>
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

    /// <summary>Lets it stand in the light while all around grows dark.</summary>
    /// <param name="target">A scene object, anything on one, a guest with his wish, or several of them. Nothing happens for what is not there.</param>
    public IDisposable Highlight(object? target)
    {
        ThrowIfOver();
        if (target is IEnumerable<object> several)
            return new CompositeDisposable([.. several.Select(Highlight)]);
        var light = Highlighter.Hold(ToSceneObject(target));
        return Hold(target is IClient client && client.View.IsAlive() ? StableCompositeDisposable.Create(light, HighlightWish(client)) : light);
    }

    static IDisposable HighlightWish(IClient client)
    {
        if (client.View.WishView is not { } wish)
            return Disposable.Empty;
        wish.SetHighlight(true);
        return Disposable.Create(() =>
        {
            if (wish.IsAlive())
                wish.SetHighlight(false);
        });
    }

    /// <summary>Lights the table at which the guest was given a seat.</summary>
    public IDisposable HighlightClientTable(IClient client) =>
        ClientTableId(client) is { Length: > 0 } id ? Highlight(GetPlacement<TableViewPlacement>(id)) : Disposable.Empty;

    /// <summary>None before the guest has a table.</summary>
    public static string? ClientTableId(IClient client) => client.Wishes
        .Select(static wish => wish.Result is { Outcome: WishStep.Outcome.Success } result ? result.GetPayload<TableAssignmentPayload>()?.TableId : null)
        .FirstOrDefault(static id => id != null);

    /// <summary>Says a line and goes on at once. It stays until the next one, or until <see cref="CloseSpeech"/>.</summary>
    public void ShowPhrase(DialogPhraseKey key, PhraseOptions options = PhraseOptions.None, CancellationToken token = default) => ShowPhrase(null, key, options, token);

    /// <param name="target">Beside which it stands.</param>
    /// <inheritdoc cref="ShowPhrase(DialogPhraseKey, PhraseOptions, CancellationToken)"/>
    public void ShowPhrase(Transform? target, DialogPhraseKey key, PhraseOptions options = PhraseOptions.None, CancellationToken token = default)
    {
        ThrowIfOver();
        if (!Context.Databases.DialogsDB.TryGetPhrase(key, out var phrase))
            return;
        CoreHub.ContextManager.Activate<UICharacterSpeechContext>()?.ShowShort(target, phrase, options, token.CanBeCanceled ? token : scenario.Token, LockLevelPause().Dispose);
    }

    public void CloseSpeech()
    {
        _hints.Clear();
        if (CoreHub.ContextManager.Contains<UICharacterSpeechContext>())
            CoreHub.ContextManager.Get<UICharacterSpeechContext>().Close();
    }

    /// <summary>Lets an arrow hang over something until the line is over that speaks of it. A machine shows its own for a while, or until something else is spoken of.</summary>
    public void ShowHint(object? target)
    {
        ThrowIfOver();
        _hintedMachine?.HideHint();
        _hintedMachine = target as ProductionMachineViewPlacement;
        if (_hintedMachine != null)
            _hintedMachine.ShowHint();
        else if (FindHintPoint(target) is { } point && CoreHub.FloatingHintManager.Get<UIFloatingHint>(HintKey)?.SpawnBackgrounded(0) is { } hint)
        {
            hint.LaunchAnimator(1).MoveInWorld(point);
            _hints.Add(Disposable.Create(() =>
            {
                if (hint.IsAlive() && !hint.IsReleased)
                    hint.Release();
            }));
        }
    }

    static Vector3? FindHintPoint(object? target) => target switch
    {
        WishBubbleView bubble => CoreHub.FloatingHintManager.ScreenToWorld((bubble.BubbleTransform.Value ?? bubble.Transform).Position),
        IHintPointSource source => source.GetHintPoint()?.Position,
        _ => ToSceneObject(target)?.Transform switch
        {
            null => null,
            RectTransform place => CoreHub.FloatingHintManager.ScreenToWorld(place.Position),
            var place => place.Position + new Vector3(0, HintHeight, 0),
        },
    };

    /// <summary>Time goes faster or slower for one guest.</summary>
    public IDisposable SetClientTimeScale(IClient client, float scale)
    {
        var handle = Hold(() => client.SetTimeScale(1));
        client.SetTimeScale(scale);
        return handle;
    }

    /// <summary>Guests do not lose their patience, those who wish for something while it is held included. Whoever was patient stays so.</summary>
    public IDisposable HoldPatience() => Begin(async (token, ending) =>
    {
        var session = await WaitForSessionAsync(token);
        foreach (var client in ClientsOf(session))
            if (client.CurrentWish?.PatienceTimer is { IsDisposed: false } timer)   // who was served and has not gone on yet has his old one
                timer.SetInfinite();
        ending.Add(session.Events.OnClientWishBinded.Subscribe(static bound => bound.Wish.PatienceTimer?.SetInfinite()));
    });

    /// <summary>Stops what guests count down now. When it is disposed, they are done at once with what they were busy with; whoever waits to be served goes on waiting.</summary>
    public IDisposable HoldWishTimers() => Begin(async (token, ending) =>
    {
        var clients = ClientsOf(await WaitForSessionAsync(token));
        foreach (var client in clients)
            if (client.CurrentWish?.ActiveTimer is { IsDisposed: false } timer)
                timer.SetInfinite();
        ending.Add(Disposable.Create(() =>
        {
            foreach (var client in clients)
                if (client.IsAlive() && client.CurrentWish is { ActiveTimer: { IsDisposed: false } timer } wish && timer != wish.PatienceTimer)
                    timer.Expire();
        }));
    });

    /// <summary>The first guest of the level sits there. Whoever has come already comes again.</summary>
    public async Task SetFirstClientTable(string tableId, CancellationToken token)
    {
        if ((await WaitForSessionAsync(token)).Clients is not { Sequence: { Nodes: [var first, ..] } sequence } clients)
            return;
        first.AutoTableId = tableId;
        clients.Restart(sequence);
    }

    /// <summary>None where the restaurant has no such machine.</summary>
    public ProductionMachineViewPlacement? FindMachinePlacement(EquipmentType code) => GetPlacements<ProductionMachineViewPlacement>().FirstOrDefault(machine => machine.Code == code);

    /// <summary>The player has no lives to lose yet.</summary>
    public bool IsBeforeLivesLevel => Context.Progress.Current.Value <= PlayerModel.LivesFromLevel;

    /// <summary>Gives back what stands in the player's way, though the lesson goes on.</summary>
    internal void LetGo()
    {
        MakeWay();
        _inputHolds.Clear();
    }

    /// <summary>For a state that the player comes back from.</summary>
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
