using Engine;

namespace SVCore;

/// <summary>Words that stay exactly as long as their effect, and can leave a trail when they fly somewhere.</summary>
public sealed class ParticleBasedFloatingText : FloatingHint, IFloatingText, ITrailedHint
{
    public Text? Text;
    public ParticleSystem? Host;
    public SceneObject? Trail;

    public void Show(string text, Vector3 position, float showTime)
    {
        Text?.Content = text;
        Show(position, float.MaxValue);
        Host?.Play();
    }

    public void ShowTrail() => Trail?.SetActive(true);

    public void HideTrail() => Trail?.SetActive(false);

    protected override void OnEnable() => HideTrail();

    protected override void OnDisable() => HideTrail();

    protected override void OnUpdate()
    {
        if (IsCompleted || Host?.IsRunning() == true)
            return;
        Host?.Clear();
        ForceComplete();
    }
}
