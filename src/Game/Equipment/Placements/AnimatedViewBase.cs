using Engine;
using Game.World;
using SVCore;

namespace Game.Equipment;

/// <summary>What is seen of a piece of equipment. It answers every touch at once, whatever comes of it.</summary>
public abstract class AnimatedViewBase : Behaviour, IRayBeginReceiver
{
    /// <summary>Seconds that it takes to appear.</summary>
    public float ShowDuration = 1;

    /// <summary>Seconds that it takes to vanish.</summary>
    public float HideDuration;

    public Animator? Animator;

    /// <summary>Where the waiter works at it, and where guests step to their chairs. The ways of a room lead there.</summary>
    internal abstract IEnumerable<Transform?> StandingPoints { get; }

    /// <summary>The player has tapped it.</summary>
    public event Action? OnClick;

    public bool CastBegin(int fingerId, float x, float y)
    {
        SoundController.Instance?.PlayUISound(UISoundType.MouseClick);
        OnClick?.Invoke();
        return true;
    }
}
