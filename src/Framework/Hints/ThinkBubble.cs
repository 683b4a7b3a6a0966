using Binding;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>What somebody thinks of. The player can tap it.</summary>
public sealed class ThinkBubble : UIFloatingHint
{
    public readonly SpriteProperty Icon = new();

    public event Action? OnClick;

    public ThinkBubble SetIcon(Sprite? sprite)
    {
        Icon.Value = sprite;
        return this;
    }

    public void PlayClickAnimation() => Transform.ClickPulse();

    /// <summary>For the button of the bubble.</summary>
    public void ProcessClick() => OnClick?.Invoke();

    protected override void ForgetUser() => OnClick = null;

    protected override void OnDestroy() => Tween.Kill(Transform);
}
