using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Models;
using SVCore;

namespace Game.World;

/// <summary>Lets a figure show what an agent does.</summary>
public abstract class ServentaAgentAnimator : Behaviour, IDisposable
{
    /// <summary>How long the figure takes to turn to its other side, in seconds.</summary>
    public float TurnDuration = 0.15f;

    /// <summary>How low the figure ducks in the middle of a turn, as a part of its height.</summary>
    public float TurnScale = 0.8f;

    /// <summary>The object that is mirrored when the figure looks to the right.</summary>
    public Transform ViewRoot = null!;

    public Animator Animator = null!;

    /// <summary>The figure that the animator moves.</summary>
    public FigureRenderer Skeleton = null!;

    public StateSound[] Sounds = [];

    static readonly int _overrideState = Animator.Hash("OverrideState");

    readonly SerialDisposable _binding = new();
    readonly SerialDisposable _wardrobe = new();
    AgentViewModel? _model;
    FacingSide? _facing;
    Tween? _turn;
    bool _hasStarted;

    /// <summary>Follows a model from now on, and forgets the one before.</summary>
    public void Configure(AgentViewModel? model)
    {
        _model = model;
        if (_hasStarted)
            Follow();
    }

    /// <summary>The one of the staff whose clothes the figure wears.</summary>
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

    /// <summary>The trigger of the animator that shows a signal. Null when the figure has no gesture for it.</summary>
    protected abstract string? TriggerFor(IAgentSignal signal);

    protected virtual void Show(AgentInteraction interaction)
    {
        foreach (var sound in Sounds)
            if (sound.State == interaction)
                SoundController.Instance?.Play2DSound(sound.Sound);
        Animator.SetInteger(_overrideState, (int)interaction);
    }

    /// <summary>Turns the figure to a side: it ducks, and comes up mirrored.</summary>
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

    Tween SquashTo(float height) =>
        Tween.Float(() => ViewRoot.LocalScale.Y, SetHeight, height, TurnDuration / 2).SetTarget(ViewRoot);

    void SetHeight(float height) => ViewRoot.LocalScale = ViewRoot.LocalScale with { Y = height };

    /// <summary>Lets the figure look to a side, without any movement.</summary>
    protected virtual void Mirror(FacingSide side)
    {
        var width = side == FacingSide.Right ? -1 : 1;
        ViewRoot.LocalScale = ViewRoot.LocalScale with { X = width };
    }

    protected override void OnDestroy() => Dispose();

    public virtual void Dispose()
    {
        _turn?.Kill();
        _wardrobe.Dispose();
        _binding.Dispose();
    }
}
