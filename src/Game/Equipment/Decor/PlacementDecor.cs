using Engine;

namespace Game.Equipment;

/// <summary>Something that is only there together with a piece of equipment, or only without it.</summary>
public sealed class PlacementDecor : Behaviour
{
    const float ChangeSeconds = 0.1f;

    public bool ShowWhenPresent = true;
    public bool AnimateTransition = true;

    [Authored] EquipmentType _type;
    BaseViewPlacement? _placement;
    bool? _isShown;

    public EquipmentType Type => _type;

    /// <summary>Lets the decoration follow a placement from now on.</summary>
    public void Initialize(BaseViewPlacement placement) => _placement = placement;

    protected override void OnUpdate()
    {
        if (!_placement.IsAlive())
            return;
        var isShown = _placement.IsViewInstantiated == ShowWhenPresent;
        if (isShown == _isShown)
            return;
        _isShown = isShown;
        Tween.Kill(Transform);
        var scale = isShown ? 1 : 0;
        if (AnimateTransition)
            Transform.ScaleTo(scale, ChangeSeconds);
        else
            Transform.LocalScale = new(scale);
    }

    protected override void OnDestroy() => Tween.Kill(Transform);
}
