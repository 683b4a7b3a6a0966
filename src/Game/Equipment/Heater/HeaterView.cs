using Engine;

namespace Game.Equipment;

/// <summary>What is seen of the heater, with the bench before it.</summary>
public sealed class HeaterView : LineView
{
    static readonly int _isWorkingId = Animator.Hash("IsWorking");

    /// <summary>The seats lie to both sides of it. Who sits there looks to its side.</summary>
    public Transform? BenchCenterPoint;

    /// <summary>How a lesson points at it.</summary>
    public Transform? ArrowPoint;

    /// <summary>As wide as the bench is long.</summary>
    public SpriteRenderer? BenchRenderer;

    readonly ReactiveValue<bool> _isWorking = new();

    public IReadOnlyReactiveValue<bool> IsWorking => _isWorking;

    public void SetWorking(bool isWorking)
    {
        _isWorking.Value = isWorking;
        Animator?.SetBool(_isWorkingId, isWorking);
    }
}
