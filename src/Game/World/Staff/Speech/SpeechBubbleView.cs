using System.Linq;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using SVCore;

namespace Game.World;

/// <summary>Lets an agent say with pictures why he does not do what he was asked to.</summary>
public sealed class SpeechBubbleView : Behaviour
{
    const int SortingOrder = -9;
    const int MostItems = 2;   // as many as the bubble has room for
    const float ToDesk = 3.2f;   // units from the bubble down to where the words rise to the front of the desk

    static Hints<WaiterSpeechBubble>? _hints;

    /// <summary>True once words have told the player, since the game was started, what the crossed-out table means.</summary>
    static bool _areTablesExplained;

    /// <summary>How long a bubble takes to pop up, in seconds.</summary>
    public float FadeDuration = 0.3f;

    /// <summary>How long a bubble stays, in seconds. One with missing items goes as soon as the agent has them.</summary>
    public float ShowDuration = 3;

    /// <summary>The point over the agent's head where bubbles appear.</summary>
    public Transform Pivot = null!;

    public Sprite? FullHands;
    public Sprite? NotReady;
    public Sprite? NoTables;
    public Sprite? EmptyOrder;
    public WaiterSpeechBubble? BubbleTemplate;

    WaiterSpeechBubble? _last;
    uint _lastGeneration;   // another agent may have the bubble by now

    static SpeechBubbleView() => GameLoop.OnReset(static () =>
    {
        _hints = null;
        _areTablesExplained = false;
    });

    public IDisposable Bind(AgentViewModel model) => model.Signals.Subscribe(signal => ShowSignal(signal, model.Hands).Forget());

    protected override void OnWake() => _hints ??= PlacementHints.Manager?.Register(new FloatingHintDescriptor<WaiterSpeechBubble>
    {
        SortingOrder = SortingOrder,
        PoolCount = 1,
        PoolReleaseCount = 1,
        Template = BubbleTemplate,
        Mode = FloatingAnimateModes.Custom,
    });

    Task ShowSignal(IAgentSignal signal, IReadOnlyAgentHands hands)
    {
        if (signal is ItemMissingSignal itemMissing)
            return AskFor([.. itemMissing.Items.Take(MostItems)], hands);
        if (PictureOf(signal) is { } picture && Spawn() is { } bubble)
        {
            // The reason no longer holds when the agent has taken or given something, or asks a guest to a table after all.
            hands.Changed += bubble.Release;
            var requests = signal is NoTablesSignal ? GameEvents.Running?.OnTableRequest.AddListener(bubble.Release) : null;
            bubble.OnComplete += _ =>
            {
                hands.Changed -= bubble.Release;
                requests?.Dispose();
            };
            Speak(bubble.SetSprites(picture, null));
            if (signal is NoTablesSignal)
                ExplainTables();
        }
        return Task.CompletedTask;
    }

    /// <summary>Says in words, too, what the crossed-out table means, but only once.</summary>
    void ExplainTables()
    {
        if (_areTablesExplained)
            return;
        _areTablesExplained = true;
        PlacementHints.Manager!.AddWorld(LocKeys.UI.StaffNoTables.Localize(), Pivot.Position - new Vector3(0, ToDesk, 0), "below");
    }

    Sprite? PictureOf(IAgentSignal signal) => signal switch
    {
        InventoryFullSignal => FullHands,
        ItemNotReadySignal => NotReady,
        NoTablesSignal => NoTables,
        EmptyOrderSignal => EmptyOrder,
        _ => null,
    };

    /// <summary>Shows what the agent should have brought, until he carries all of it.</summary>
    async Task AskFor(BaseItemConfig[] missing, IReadOnlyAgentHands hands)
    {
        if (Spawn() is not { } bubble)
            return;
        bubble.SetSprites(null, null);
        hands.Changed += GoWhenCarried;
        bubble.OnComplete += _ => hands.Changed -= GoWhenCarried;
        var generation = bubble.SpawnGeneration;
        var first = missing.Length > 0 ? await missing[0].LoadView(ItemViewKind.SmallIcon) : null;
        var second = missing.Length > 1 ? await missing[1].LoadView(ItemViewKind.SmallIcon) : null;
        // The agent may be gone, have everything or say something else by now.
        if (IsDestroyed || bubble.IsDestroyed || bubble.IsReleased || bubble.SpawnGeneration != generation)
            return;
        Speak(bubble.SetSprites(first, second));

        void GoWhenCarried()
        {
            var carried = hands.Items.Values.ToList();
            if (Array.TrueForAll(missing, carried.Remove))
                bubble.Release();
        }
    }

    static void Speak(WaiterSpeechBubble bubble)
    {
        PlayCue();
        bubble.OnReleasing += static _ => PlayCue();
    }

    WaiterSpeechBubble? Spawn()
    {
        if (_last is { IsDestroyed: false, IsReleased: false } && _last.SpawnGeneration == _lastGeneration)
            _last.Release();
        if (_hints?.Spawn(ShowDuration) is not { } bubble)
            return null;
        _last = bubble;
        _lastGeneration = bubble.SpawnGeneration;
        bubble.LaunchAnimator(1 / FadeDuration).LockTransform(Pivot);
        return bubble;
    }

    static void PlayCue() => GameSessionContext.Running?.RestaurantSounds?.Play(RestaurantSoundCue.WaiterBubble);
}
