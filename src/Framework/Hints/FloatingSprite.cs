using Engine;

namespace SVCore;

/// <summary>A hint that comes with one effect and goes with another.</summary>
public abstract class FloatingEffectHint : FloatingHint, IFloatingText
{
    public ParticleSystem? ShowEmitter, HideEmitter;
    public Image? Sprite;

    public virtual void Show(string text, Vector3 position, float showTime)
    {
        Show(position, showTime);
        ShowEmitter?.Play();
        OnReleasing += PlayHideEffect;
    }

    void PlayHideEffect(FloatingHint hint)
    {
        if (HideEmitter == null)
            return;
        ShowEmitter?.Stop();
        HideEmitter.Play();
    }
}

/// <summary>A picture with a number, such as a coin and how many.</summary>
public sealed class FloatingSprite : FloatingEffectHint
{
    public Text? Text;

    public override void Show(string text, Vector3 position, float showTime)
    {
        Text?.Content = text;
        base.Show(text, position, showTime);
    }
}

/// <summary>Shows what a guest feels, by an effect for each mood.</summary>
public sealed class FloatingEmotion : FloatingEffectHint
{
    [Authored]
    public sealed class MoodEffect
    {
        public string Mood = "";
        public ParticleSystem? ParticleSystem;
    }

    public List<MoodEffect> EmotionParticleSystems = [];

    /// <summary>Switches to the effect of a mood. A mood without an effect shows nothing.</summary>
    public void AssignEmotion(string mood)
    {
        foreach (var effect in EmotionParticleSystems)
            effect.ParticleSystem?.SceneObject.SetActive(false);
        foreach (var effect in EmotionParticleSystems)
        {
            if (effect.Mood != mood || effect.ParticleSystem == null)
                continue;
            ShowEmitter = effect.ParticleSystem;
            ShowEmitter.SceneObject.SetActive(true);
        }
    }
}
