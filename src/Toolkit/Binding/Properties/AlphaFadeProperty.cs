namespace Binding;

/// <summary>An opacity to which the view fades; the view reports when it has arrived.</summary>
public class AlphaFadeProperty : FloatProperty
{
    public AlphaFadeProperty() => FadeTime = 1;

    public AlphaFadeProperty(float fadeTime) => FadeTime = fadeTime;

    public AlphaFadeProperty(float startValue, float fadeTime) : base(startValue) => FadeTime = fadeTime;

    public event Action? OnFadeFinish;

    /// <summary>Seconds from invisible to opaque.</summary>
    public float FadeTime { get; set; }

    /// <summary>Whether the next value is shown without a fade.</summary>
    public bool Force { get; set; }

    public void SetForce(float alpha)
    {
        Force = true;
        try
        {
            Value = alpha;
        }
        finally
        {
            Force = false;
        }
    }

    public void Finish() => OnFadeFinish?.Invoke();
}
