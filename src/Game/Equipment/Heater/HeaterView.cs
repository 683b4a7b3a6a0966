using Engine;

namespace Game.Equipment;

/// <summary>The visible part of the heater, with the bench before it.</summary>
public sealed class HeaterView : LineView
{
    static readonly int _isWorkingId = Animator.Hash("IsWorking");

    /// <summary>The middle of the bench. All who sit there look to its side.</summary>
    public Transform? BenchCenterPoint;

    /// <summary>Where a lesson points.</summary>
    public Transform? ArrowPoint;

    /// <summary>The bench, which is as long as it has seats.</summary>
    public SpriteRenderer? BenchRenderer;

    readonly ReactiveValue<bool> _isWorking = new();

    public IReadOnlyReactiveValue<bool> IsWorking => _isWorking;

    public void SetWorking(bool isWorking)
    {
        _isWorking.Value = isWorking;
        Animator?.SetBool(_isWorkingId, isWorking);
    }
}
