using Engine;
using Game.Equipment;
using Game.Level;
using Game.World;
using SVCore;

namespace Game.Clients;

/// <summary>The bubble that hangs over somebody, if one does. It can be heard coming and going.</summary>
sealed class HangingBubble<T>(Transform over) where T : FloatingHint
{
    /// <summary>Still there while it leaves; none when it has gone.</summary>
    public T? Shown { get; private set; }

    /// <summary>On its way out. What it shows belongs to the past.</summary>
    public bool IsLeaving => Shown is { IsReleased: true };

    /// <summary>The bubble has gone, and another one can come.</summary>
    public event Action<T>? Gone;

    /// <summary>None when there is nobody who shows hints.</summary>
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

    /// <summary>For the end of who it hangs over.</summary>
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

    static void Play(RestaurantSoundCue cue)
    {
        if (CoreHub.Core.IsAlive() && CoreHub.ContextManager.IsAlive())
            CoreHub.ContextManager.Get<GameSessionContext>()?.RestaurantSounds?.Play(cue);
    }
}
