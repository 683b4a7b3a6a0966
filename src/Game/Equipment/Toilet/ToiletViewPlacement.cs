using System.Reactive;
using Engine;
using SVCore;

namespace Game.Equipment;

public sealed class ToiletViewPlacement() : LinePlacement<ToiletView>("Toilet Click"), IHintPointSource
{
    static readonly int _isOpen = Animator.Hash("IsOpen"), _isDirty = Animator.Hash("IsDirty");

    public ToiletKind VersionCode;

    bool _isDoorSilent;

    public override EquipmentType Code => VersionCode.ToEquipmentCode();

    /// <summary>Where a guest stands inside.</summary>
    public PlacementSlotPoint GetUseCoordinates() => View.Value?.UsePoint is { } point ? PointOf(point) : GetLineCoordinates(0);

    /// <summary>Where the waiter cleans.</summary>
    public PlacementSlotPoint GetCleanCoordinates() => View.Value?.CleanPoint is { } point ? PointOf(point) : GetAgentCoordinates();

    public Transform? GetHintPoint() => View.Value?.GetHintPoint();

    /// <summary>Shows what the toilet is like, until somebody else binds it.</summary>
    public IDisposable BindData(ViewData toilet)
    {
        _isDoorSilent = true;   // nobody has opened it, it only is open
        var binding = Bind(toilet.Won, toilet.Lost);
        binding.Add(Show(toilet.IsOpen, SetOpen));
        binding.Add(Show(toilet.IsDirty, static (view, isDirty) => view.Animator?.SetBool(_isDirty, isDirty)));
        binding.Add(Show(toilet.IsCleaning, static (view, isCleaning) => view.SetCleaning(isCleaning)));
        return binding;
    }

    void SetOpen(ToiletView view, bool isOpen)
    {
        view.Animator?.SetBool(_isOpen, isOpen);
        if (!_isDoorSilent)
            SoundController.Instance?.Play2DSound(isOpen ? view.OpenSound : view.CloseSound);
        _isDoorSilent = false;
    }

    /// <summary>A toilet of the simulation as its view sees it.</summary>
    /// <param name="IsOpen">Nobody is inside, not even to clean.</param>
    public sealed record ViewData(
        IObservable<bool> IsOpen, IObservable<bool> IsDirty, IObservable<bool> IsCleaning, IObservable<Unit> Won, IObservable<Unit> Lost);
}
