using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Models;
using SVCore;

namespace Game.World;

/// <summary>
/// Moves the figure of the waiter: how he walks and works, and what he carries. The figure has a near and a far arm. The waiter's left
/// hand is the near one only while he looks left, so things change arms when he turns.
/// </summary>
public sealed class WaiterAnimator : ServentaAgentAnimator
{
    const double RandomPeriod = 0.2;    // seconds after which the animator gets a new random number
    const float TrailSeconds = 0.07f;   // how far the figure is behind the body
    const float Leap = 1;               // units; a waiter who is further from his place was put there, and did not walk

    static readonly int _random = Animator.Hash("Random");
    static readonly int _velocity = Animator.Hash("Velocity");
    static readonly int _handsChanged = Animator.Hash("HandsChangedEvent");

    public ServentaAgentView Body = null!;

    /// <summary>The slots of the near arm, which is the left one while the waiter looks left.</summary>
    public GripSlotsSet LeftHandSlots = new();

    /// <summary>The slots of the far arm.</summary>
    public GripSlotsSet RightHandSlots = new();

    /// <summary>Brings the dish on which the waiter prepares something, and takes it away again.</summary>
    public Animator? PrepareAnimator;

    /// <summary>Shows the dish with which the waiter walks. This figure has a skin for each <see cref="DishKind"/>.</summary>
    public FigureRenderer? DishSkeleton;

    /// <summary>The effect that plays while the waiter wipes something.</summary>
    public ParticleSystem? CleanFx;

    /// <summary>The effect that plays while a boost makes the waiter faster.</summary>
    public ParticleSystem? VelocityFx;

    [Authored] EventReference _stepSound;
    [Authored] float _stepLength = 0.75f;   // units after which the next step is heard

    readonly BaseItemConfig?[] _carried = new BaseItemConfig?[2];   // in the order of HandSlot
    Arm _near = null!;
    Arm _far = null!;
    IAgentHands? _hands;
    AgentInteraction _interaction;
    Vector3 _seenAt, _seenVelocity;   // the figure's, which trails behind the body
    double _nextRandom;
    float _sinceStep;                 // units that the figure has gone since its last step was heard
    bool _looksRight;

    /// <summary>An arm of the figure, and the item with which it is seen.</summary>
    sealed record Arm(GripSlotsSet Slots, int State, int SpawnEvent)
    {
        public BaseItemConfig? Item { get; set; }
    }

    protected override AgentType Character => AgentType.Waiter;

    protected override void OnWake()
    {
        _near = new(LeftHandSlots, Animator.Hash("LeftHandState"), Animator.Hash("LeftHandSpawnEvent"));
        _far = new(RightHandSlots, Animator.Hash("RightHandState"), Animator.Hash("RightHandSpawnEvent"));
    }

    protected override void OnStart()
    {
        _seenAt = Body.Transform.Position;
        base.OnStart();
    }

    /// <summary>Changes the clothes, and shows again what the waiter holds, for that went with the old ones.</summary>
    protected override void Dress(OutfitModel outfits)
    {
        base.Dress(outfits);
        Fill(_near);
        Fill(_far);
    }

    protected override void Bind(AgentViewModel model, CompositeDisposable binding)
    {
        base.Bind(model, binding);
        _hands = model.Hands;
        binding.Add(model.DishKind.Subscribe(ShowDish));
    }

    void ShowDish(DishKind dish) => DishSkeleton?.Figure?.SetSkin(dish == DishKind.Default ? "default" : dish.ToString());

    protected override string? TriggerFor(IAgentSignal signal) => signal switch
    {
        ItemMissingSignal => "ItemMissingEvent",
        ItemNotReadySignal => "ItemNotReadyEvent",
        InventoryFullSignal => "InventoryFullEvent",
        EmptyOrderSignal => "EmptyOrderEvent",
        NoTablesSignal => "NoTablesEvent",
        _ => null,
    };

    protected override void Show(AgentInteraction interaction)
    {
        base.Show(interaction);
        var prepared = _interaction == AgentInteraction.ComplexInteraction;
        var prepares = interaction == AgentInteraction.ComplexInteraction;
        _interaction = interaction;
        if (prepared != prepares)
            PrepareAnimator?.SetTrigger(prepares ? "BeginProduction" : "CompleteProduction");
        Play(CleanFx, interaction == AgentInteraction.WashInteraction);
    }

    protected override void Mirror(FacingSide side)
    {
        base.Mirror(side);
        _looksRight = side == FacingSide.Right;
    }

    static void Play(ParticleSystem? effect, bool isOn)
    {
        if (effect == null || effect.IsPlaying == isOn)
            return;
        if (isOn)
            effect.Play();
        else
            effect.Stop();
    }

    protected override void OnUpdate()
    {
        Trail();
        Animator.SetFloat(_velocity, Flat(_seenVelocity).Length());
        Play(VelocityFx, Body.Agent.MaxSpeed > Body.DefaultVelocity);
        if (Time.Now >= _nextRandom)
        {
            _nextRandom = Time.Now + RandomPeriod;
            Animator.SetFloat(_random, Engine.Random.Value);
        }
        UpdateHand(HandSlot.Left);
        UpdateHand(HandSlot.Right);
        // Work takes both hands, so nothing else is seen in them meanwhile.
        var isFree = _interaction == AgentInteraction.None;
        Show(ArmOf(HandSlot.Left), isFree ? _carried[(int)HandSlot.Left] : null);
        Show(ArmOf(HandSlot.Right), isFree ? _carried[(int)HandSlot.Right] : null);
    }

    /// <summary>
    /// Gives the figure weight: it is seen a little behind the waiter's place, gets going within a step, and runs round corners.
    /// </summary>
    void Trail()
    {
        var place = Body.Transform.Position;
        if (Vector3.DistanceSquared(_seenAt, place) > Leap * Leap)
        {
            _seenAt = place;
            _seenVelocity = default;
        }
        var before = _seenAt;
        _seenAt = Smoothing.Follow(before, place, ref _seenVelocity, TrailSeconds, Time.Delta);
        ViewRoot.Position = _seenAt;
        PlaySteps(Flat(_seenAt - before).Length());
    }

    void PlaySteps(float distance)
    {
        _sinceStep += distance;
        if (_sinceStep < _stepLength)
            return;
        _sinceStep = 0;
        SoundController.Instance?.Play2DSound(_stepSound);
    }

    static Vector2 Flat(Vector3 v) => new(v.X, v.Y);

    Arm ArmOf(HandSlot hand) => hand == HandSlot.Left != _looksRight ? _near : _far;

    /// <summary>Notices what a hand holds now, and lets the arm take something new with a gesture. His excuses end with that.</summary>
    void UpdateHand(HandSlot hand)
    {
        var item = _hands?.Items.GetValueOrDefault(hand);
        if (_carried[(int)hand] == item)
            return;
        _carried[(int)hand] = item;
        Animator.SetTriggerDeferred(_handsChanged);
        if (item != null)
            Animator.SetTriggerDeferred(ArmOf(hand).SpawnEvent);
    }

    void Show(Arm arm, BaseItemConfig? item)
    {
        if (arm.Item == item)
            return;
        arm.Item = item;
        Animator.SetInteger(arm.State, item == null ? 0 : (int)item.AgentGripType + 1);
        Fill(arm);
    }

    void Fill(Arm arm)
    {
        foreach (var slot in arm.Slots.Slots)
            Fill(arm, slot, arm.Item).Forget();
    }

    async Task Fill(Arm arm, GripSlot slot, BaseItemConfig? item)
    {
        var data = Skeleton.Data!;
        var place = data.FindSlot(slot.SlotName);
        RuntimeSkin.Remove(place, slot.AttachmentName);
        if (item == null || item.AgentGripType != slot.Grip)
            return;
        var picture = await item.LoadView(slot.ViewType);
        // The waiter may have put the item down while its picture was loading.
        if (picture == null || arm.Item != item)
            return;
        var drawn = data.DefaultSkin.Get(place, slot.AttachmentName)!;
        RuntimeSkin.Set(place, slot.AttachmentName, drawn.With(picture));
    }
}
