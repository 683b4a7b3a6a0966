using Binding;
using Engine;
using Game.Models;
using SVCore;

namespace Game.World;

/// <summary>Shows how much the player has of a currency, and counts up as more of it flies in.</summary>
public sealed class ParticleTarget : BaseBindingBehaviourTarget, IParticleTarget
{
    static readonly int _isReceiving = Animator.Hash("IsReceiving");
    static readonly int _firstParticle = Animator.Hash("FirstParticleReceived");

    public readonly FluidLongProperty Value = new();

    [Authored] Transform? _targetTransform;   // where icons land, if not at the counter itself
    [Authored] CurrencyTypeEnum _type;
    ParticleTargetDescriptor _selfDescriptor;
    Animator? _animator;
    IDisposable? _modelBinding;

    public CurrencyTypeEnum Type => _type;

    public bool IsCaptured { get; private set; }

    Transform IParticleTarget.Transform => _targetTransform ?? Transform;

    /// <summary>Lets the counter show another currency from now on.</summary>
    public void SetItemID(CurrencyTypeEnum type)
    {
        _type = type;
        if (IsActiveAndEnabled)
            Register();
    }

    public void Capture() => SetCaptured(true);

    public void Release()
    {
        SetCaptured(false);
        ShowBalance();
    }

    void SetCaptured(bool isCaptured)
    {
        IsCaptured = isCaptured;
        _animator?.SetBool(_isReceiving, isCaptured);
    }

    public void SetValue(long value)
    {
        if (IsCaptured)
            Value.SetValue(value, 0);
    }

    public void SetValueInstant(long value)
    {
        if (IsCaptured)
            Value.SetValueInstant(value);
    }

    public void HandleFirstParticle() => _animator?.SetTrigger(_firstParticle);

    protected override void OnWake()
    {
        base.OnWake();
        _animator = Get<Animator>();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Register();
    }

    void Register()
    {
        ParticleTargetController.DeregisterTarget(_selfDescriptor);
        _modelBinding?.Dispose();
        _modelBinding = Purse?.ObserveBalance(_type).Subscribe(_ =>
        {
            if (!IsCaptured)
                ShowBalance();
        });
        _selfDescriptor = new(_type, this);
        ParticleTargetController.RegisterTarget(_selfDescriptor);
    }

    protected override void OnDisable()
    {
        ParticleTargetController.DeregisterTarget(_selfDescriptor);
        _modelBinding?.Dispose();
        base.OnDisable();
    }

    void ShowBalance() => Value.SetValueInstant(Purse?.GetBalance(_type) ?? 0);

    /// <summary>The player's currencies. Null in a window that is shown without the game.</summary>
    static CurrencyModel? Purse => CoreHub.IsGameRunning ? CoreHub.Models.Get<CurrencyModel>() : null;
}
