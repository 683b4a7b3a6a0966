using Engine;
using Game.Equipment;
using SVCore;

namespace Game.World;

/// <summary>
/// Lets somebody in the room be tapped. Who shows a wish and can be helped takes the tap; otherwise it is for what stands behind him, and
/// his only when nobody there has taken it. Whatever comes of it, he nods, so that no tap seems lost.
/// </summary>
public sealed class TappableFigure : Behaviour, IRayBeginReceiver, IRayUntakenReceiver
{
    /// <summary>What gives way to the finger.</summary>
    [Authored] Transform _body = null!;

    ITappable? _person;

    protected override void OnWake() => _person = GetInParents<ITappable>();

    public bool CastBegin(int fingerId, float x, float y)
    {
        if (_person is not { TakesTaps: true })
            return false;
        Answer();
        return true;
    }

    public bool CastUntaken(int fingerId, float x, float y) => Answer();

    bool Answer()
    {
        SoundController.Instance?.PlayUISound(UISoundType.MouseClick);
        PlacementTweens.PlayClickBounce(_body);
        return _person?.HearTap() == true;
    }
}
