using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Models;
using SVCore;

namespace Game.World;

/// <summary>
/// Shows the waiter: how he walks and works, and what he carries. His left hand is the near one only while he looks left, so
/// when he turns, things change arms.
/// </summary>
public sealed class WaiterAnimator : ServentaAgentAnimator
{
    const double RandomPeriod = 0.2;
    const float TrailSeconds = 0.07f;
    const float Leap = 1;   // units; who is further from his place was put there, and did not walk

    static readonly int _random = Animator.Hash("Random"), _velocity = Animator.Hash("Velocity");

    public ServentaAgentView Body = null!;

    /// <summary>What the near and the far arm can hold.</summary>
    public GripSlotsSet LeftHandSlots = new(), RightHandSlots = new();

    /// <summary>Brings what he prepares something in, and takes it away again.</summary>
    public Animator? PrepareAnimator;

    /// <summary>Has a skin for each <see cref="DishKind"/>.</summary>
    public FigureRenderer? DishSkeleton;

    /// <summary>While he wipes, and while something makes him faster than he is.</summary>
    public ParticleSystem? CleanFx, VelocityFx;

    /// <summary>Heard whenever he has run so many units.</summary>
    [Authored] EventReference _stepSound;
    [Authored] float _stepLength = 0.75f;

    readonly BaseItemConfig?[] _carried = new BaseItemConfig?[2];   // by hand
    Arm _near = null!, _far = null!;
    IAgentHands? _hands;
    AgentInteraction _interaction;
    Vector3 _seenAt, _seenVelocity;
    double _nextRandom;
    float _sinceStep;
    bool _looksRight;

    /// <summary>What an arm of the figure is seen with.</summary>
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

    /// <summary>With the clothes goes what he holds, and comes again.</summary>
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
        binding.Add(model.DishKind.Subscribe(dish => DishSkeleton?.Figure?.SetSkin(dish == DishKind.Default ? "default" : dish.ToString())));
    }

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
        var (prepared, prepares) = (_interaction == AgentInteraction.ComplexInteraction, interaction == AgentInteraction.ComplexInteraction);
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
        Look(HandSlot.Left);
        Look(HandSlot.Right);
        // Work takes both hands.
        var isFree = _interaction == AgentInteraction.None;
        Show(ArmOf(HandSlot.Left), isFree ? _carried[(int)HandSlot.Left] : null);
        Show(ArmOf(HandSlot.Right), isFree ? _carried[(int)HandSlot.Right] : null);
    }

    /// <summary>He has weight: he is seen a little behind his place, gets going within a step, and runs round corners.</summary>
    void Trail()
    {
        var place = Body.Transform.Position;
        var before = _seenAt;
        if (Vector3.DistanceSquared(before, place) > Leap * Leap)
            (before, _seenAt, _seenVelocity) = (place, place, default);
        else
            _seenAt = Smoothing.Follow(before, place, ref _seenVelocity, TrailSeconds, Time.Delta);
        ViewRoot.Position = _seenAt;
        _sinceStep += Flat(_seenAt - before).Length();
        if (_sinceStep < _stepLength)
            return;
        _sinceStep = 0;
        SoundController.Instance?.Play2DSound(_stepSound);
    }

    static Vector2 Flat(Vector3 v) => new(v.X, v.Y);

    Arm ArmOf(HandSlot hand) => hand == HandSlot.Left != _looksRight ? _near : _far;

    void Look(HandSlot hand)
    {
        var item = _hands?.Items.GetValueOrDefault(hand);
        if (_carried[(int)hand] == item)
            return;
        _carried[(int)hand] = item;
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
        // Meanwhile he may have put it down.
        if (picture != null && arm.Item == item)
            RuntimeSkin.Set(place, slot.AttachmentName, data.DefaultSkin.Get(place, slot.AttachmentName)!.With(picture));
    }
}
