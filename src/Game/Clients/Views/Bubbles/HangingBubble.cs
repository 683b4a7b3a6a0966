using Engine;
using Game.Equipment;
using Game.Level;
using Game.World;
using SVCore;

namespace Game.Clients;

/// <summary>Lets a bubble hang over somebody, one at a time. It can be heard coming and going.</summary>
sealed class HangingBubble<T>(Transform over) where T : FloatingHint
{
    /// <summary>The bubble that can be seen, even while it leaves; null when there is none.</summary>
    public T? Shown { get; private set; }

    /// <summary>True while the bubble is on its way out. What it shows belongs to the past.</summary>
    public bool IsLeaving => Shown is { IsReleased: true };

    /// <summary>Raised when the bubble has gone, and another one can come.</summary>
    public event Action<T>? Gone;

    /// <summary>Lets a new bubble come. Null when there is nobody who shows hints.</summary>
    public T? Show(T template, int poolCount)
    {
        if (PlacementHints.Of(template, poolCount).HangOver(over) is not { } bubble)
            return null;
        Shown = bubble;
        bubble.OnReleasing += static _ => Play(RestaurantSoundCue.WishBubbleHide);
        bubble.OnComplete += _ => Forget(bubble);
        Play(RestaurantSoundCue.WishBubbleShow);
        return bubble;
    }

    public void Hide()
    {
        if (Shown is { IsReleased: false } bubble)
            bubble.Release();
    }

    /// <summary>Removes the bubble at once: for another one, or together with the one it hangs over.</summary>
    public void Remove()
    {
        if (!CoreHub.IsQuitting && Shown.IsAlive())
            Shown.ForceComplete();
    }

    void Forget(T bubble)
    {
        if (Shown != bubble)
            return;
        Shown = null;
        Gone?.Invoke(bubble);
    }

    static void Play(RestaurantSoundCue cue) => GameSessionContext.Running?.RestaurantSounds?.Play(cue);
}
