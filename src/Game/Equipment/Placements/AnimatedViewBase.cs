using Engine;
using Game.World;
using SVCore;

namespace Game.Equipment;

/// <summary>The visible part of a piece of equipment. It answers every touch at once, whatever comes of it.</summary>
public abstract class AnimatedViewBase : Behaviour, IRayBeginReceiver
{
    /// <summary>Seconds that the equipment takes to appear.</summary>
    public float ShowDuration = 1;

    /// <summary>Seconds that the equipment takes to vanish.</summary>
    public float HideDuration;

    public Animator? Animator;

    /// <summary>Where the waiter works and where guests step to their chairs. The ways of a room lead there.</summary>
    internal abstract IEnumerable<Transform?> StandingPoints { get; }

    /// <summary>The player has tapped the equipment.</summary>
    public event Action? OnClick;

    public bool CastBegin(int fingerId, float x, float y)
    {
        SoundController.Instance?.PlayUISound(UISoundType.MouseClick);
        Tap();
        return true;
    }

    /// <summary>Does what a tap on the equipment does, without the click.</summary>
    public void Tap() => OnClick?.Invoke();
}
