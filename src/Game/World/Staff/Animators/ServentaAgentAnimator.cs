using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Models;
using SVCore;

namespace Game.World;

/// <summary>Lets a figure do what an agent does. What he does first is shown from the first frame on.</summary>
public abstract class ServentaAgentAnimator : Behaviour, IDisposable
{
    /// <summary>Seconds of a turn to the other side, and how low he ducks in the middle of it.</summary>
    public float TurnDuration = 0.15f, TurnScale = 0.8f;

    /// <summary>Is mirrored when he looks to the right.</summary>
    public Transform ViewRoot = null!;

    public Animator Animator = null!;

    /// <summary>The figure that the animator moves.</summary>
    public FigureRenderer Skeleton = null!;

    public StateSound[] Sounds = [];

    static readonly int _overrideState = Animator.Hash("OverrideState");

    readonly SerialDisposable _binding = new(), _wardrobe = new();
    AgentViewModel? _model;
    FacingSide? _facing;
    Tween? _turn;
    bool _hasStarted;

    /// <summary>Follows this model and no other.</summary>
    public void Configure(AgentViewModel? model)
    {
        _model = model;
        if (_hasStarted)
            Follow();
    }

    /// <summary>Whose clothes the figure wears.</summary>
    protected abstract AgentType Character { get; }

    /// <summary>What the figure wears over its own drawing.</summary>
    protected FigureSkin RuntimeSkin { get; } = new("Runtime Skin");

    protected override void OnStart()
    {
        Skeleton.Figure!.Skin = RuntimeSkin;
        _wardrobe.Disposable = StaffOutfit.Follow(Character, Dress);
        _hasStarted = true;
        Follow();
    }

    protected virtual void Dress(OutfitModel outfits) => StaffOutfit.Dress(RuntimeSkin, Skeleton.Data!, outfits, Character);

    void Follow()
    {
        _binding.Disposable = null;
        if (_model is not { } model)
            return;
        var binding = new CompositeDisposable();
        _binding.Disposable = binding;
        Bind(model, binding);
    }

    protected virtual void Bind(AgentViewModel model, CompositeDisposable binding)
    {
        binding.Add(model.Signals.Subscribe(signal =>
        {
            if (TriggerFor(signal) is { } trigger)
                Animator.SetTriggerDeferred(trigger);
        }));
        binding.Add(model.Interaction.Subscribe(Show));
        binding.Add(model.Facing.Subscribe(Face));
    }

    /// <summary>None when the figure has no gesture for it.</summary>
    protected abstract string? TriggerFor(IAgentSignal signal);

    protected virtual void Show(AgentInteraction interaction)
    {
        foreach (var sound in Sounds)
            if (sound.State == interaction)
                SoundController.Instance?.Play2DSound(sound.Sound);
        Animator.SetInteger(_overrideState, (int)interaction);
    }

    /// <summary>He ducks, and comes up on the other side.</summary>
    void Face(FacingSide side)
    {
        if (_facing == side)
            return;
        var isFirst = _facing == null;
        _facing = side;
        _turn?.Kill();
        if (isFirst)
        {
            Mirror(side);
            return;
        }
        _turn = new Sequence()
            .Append(SquashTo(TurnScale).SetEase(Ease.OutSine))
            .AppendCall(() => Mirror(side))
            .Append(SquashTo(1).SetEase(Ease.InSine));
    }

    Tween SquashTo(float height) => Tween.Float(() => ViewRoot.LocalScale.Y, y => ViewRoot.LocalScale = ViewRoot.LocalScale with { Y = y }, height, TurnDuration / 2).SetTarget(ViewRoot);

    /// <summary>From now on he is seen from his other side.</summary>
    protected virtual void Mirror(FacingSide side) => ViewRoot.LocalScale = ViewRoot.LocalScale with { X = side == FacingSide.Right ? -1 : 1 };

    protected override void OnDestroy() => Dispose();

    public virtual void Dispose()
    {
        _turn?.Kill();
        _wardrobe.Dispose();
        _binding.Dispose();
    }
}
