using Engine;

namespace SVCore;

/// <summary>Brings the hint into view and out of it by its transparency, also while the game stands still.</summary>
public sealed class FTFader(FloatingHint host, CanvasGroup canvasGroup) : IFTBehaviour
{
    const float FadeTime = 0.2f;   // seconds

    public bool IsActive { get; private set; }

    public bool IsBlockingRelease => IsActive;

    public void Launch() => IsActive = true;

    public void Reset()
    {
        canvasGroup.Alpha = 1;
        IsActive = false;
    }

    public void Update()
    {
        var step = Time.UnscaledDelta / FadeTime;
        canvasGroup.Alpha += host.IsReleased ? -step : step;   // the group keeps it between 0 and 1
        if (host.IsReleased && canvasGroup.Alpha == 0)
            host.ForceComplete();
    }
}
