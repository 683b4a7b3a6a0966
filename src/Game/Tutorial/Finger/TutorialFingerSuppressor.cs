using Engine;

namespace Game.Tutorial;

/// <summary>Hides the pointing hand as long as the object is shown that carries this component.</summary>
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
