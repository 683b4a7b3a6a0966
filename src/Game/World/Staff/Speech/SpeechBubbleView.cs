using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using SVCore;

namespace Game.World;

/// <summary>Lets an agent say in pictures why he does not do what he was asked to.</summary>
public sealed class SpeechBubbleView : Behaviour
{
    const int SortingOrder = -9;

    static Hints<WaiterSpeechBubble>? _hints;

    /// <summary>Seconds in which the bubble pops up, and for which it stays.</summary>
    public float FadeDuration = 0.3f, ShowDuration = 3;

    /// <summary>Over his head.</summary>
    public Transform Pivot = null!;

    public Sprite? FullHands, NotReady, NoTables, EmptyOrder;
    public WaiterSpeechBubble? BubbleTemplate;

    static SpeechBubbleView() => GameLoop.OnReset(static () => _hints = null);

    public IDisposable Bind(AgentViewModel model) => model.Signals.Subscribe(signal => ShowSignal(signal).Forget());

    protected override void OnWake() => _hints ??= PlacementHints.Manager?.Register(new FloatingHintDescriptor<WaiterSpeechBubble>
    {
        SortingOrder = SortingOrder, PoolCount = 1, PoolReleaseCount = 1, Template = BubbleTemplate, Mode = FloatingAnimateModes.Custom,
    });

    async Task ShowSignal(IAgentSignal signal)
    {
        IReadOnlyList<BaseItemConfig> missing = [];
        Sprite? picture = null;
        switch (signal)
        {
            case InventoryFullSignal:
                picture = FullHands;
                break;
            case ItemNotReadySignal:
                picture = NotReady;
                break;
            case NoTablesSignal:
                picture = NoTables;
                break;
            case EmptyOrderSignal:
                picture = EmptyOrder;
                break;
            case ItemMissingSignal itemMissing:
                missing = itemMissing.Items;
                break;
            default:
                return;
        }
        if (Spawn() is not { } bubble)
            return;
        var generation = bubble.SpawnGeneration;
        bubble.SetSprites(picture, null);
        if (missing.Count > 0)
        {
            var first = await missing[0].LoadView(ItemViewKind.SmallIcon);
            var second = missing.Count > 1 ? await missing[1].LoadView(ItemViewKind.SmallIcon) : null;
            // Meanwhile he may be gone, or say something else.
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
