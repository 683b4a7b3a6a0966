using Engine;

namespace Game.Tutorial;

/// <summary>Hides the pointing hand while it is shown.</summary>
public sealed class TutorialFingerSuppressor : Behaviour
{
    protected override void OnUpdate()
    {
        if (TutorialFinger.Instance is { } finger)
            finger.Suppress(Time.UnscaledDelta);
        else
            Enabled = false;
    }
}
