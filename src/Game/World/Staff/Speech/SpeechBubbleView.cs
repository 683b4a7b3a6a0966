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

    static Hints<WaiterSpeechBubble>? _hints;

    /// <summary>How long a bubble takes to pop up, in seconds.</summary>
    public float FadeDuration = 0.3f;

    /// <summary>How long a bubble stays, in seconds.</summary>
    public float ShowDuration = 3;

    /// <summary>The point over the agent's head where bubbles appear.</summary>
    public Transform Pivot = null!;

    public Sprite? FullHands;
    public Sprite? NotReady;
    public Sprite? NoTables;
    public Sprite? EmptyOrder;
    public WaiterSpeechBubble? BubbleTemplate;

    static SpeechBubbleView() => GameLoop.OnReset(static () => _hints = null);

    public IDisposable Bind(AgentViewModel model) => model.Signals.Subscribe(signal => ShowSignal(signal).Forget());

    protected override void OnWake() => _hints ??= PlacementHints.Manager?.Register(new FloatingHintDescriptor<WaiterSpeechBubble>
    {
        SortingOrder = SortingOrder,
        PoolCount = 1,
        PoolReleaseCount = 1,
        Template = BubbleTemplate,
        Mode = FloatingAnimateModes.Custom,
    });

    Task ShowSignal(IAgentSignal signal) => signal switch
    {
        InventoryFullSignal => Say(FullHands, []),
        ItemNotReadySignal => Say(NotReady, []),
        NoTablesSignal => Say(NoTables, []),
        EmptyOrderSignal => Say(EmptyOrder, []),
        ItemMissingSignal itemMissing => Say(null, itemMissing.Items),
        _ => Task.CompletedTask,
    };

    /// <summary>Shows a bubble with a picture or, when there are any, with the items that are missing.</summary>
    async Task Say(Sprite? picture, IReadOnlyList<BaseItemConfig> missing)
    {
        if (Spawn() is not { } bubble)
            return;
        var generation = bubble.SpawnGeneration;
        bubble.SetSprites(picture, null);
        if (missing.Count > 0)
        {
            var first = await missing[0].LoadView(ItemViewKind.SmallIcon);
            var second = missing.Count > 1 ? await missing[1].LoadView(ItemViewKind.SmallIcon) : null;
            // The agent may be gone or say something else by now.
            if (IsDestroyed || bubble.IsDestroyed || bubble.IsCompleted || bubble.SpawnGeneration != generation)
                return;
            bubble.SetSprites(first, second);
        }
        PlayCue();
        bubble.OnReleasing += static _ => PlayCue();
    }

    WaiterSpeechBubble? Spawn()
    {
        if (_hints?.Spawn(ShowDuration) is not { } bubble)
            return null;
        bubble.LaunchAnimator(1 / FadeDuration).LockTransform(Pivot);
        return bubble;
    }

    static void PlayCue() => GameSessionContext.Running?.RestaurantSounds?.Play(RestaurantSoundCue.WaiterBubble);
}
