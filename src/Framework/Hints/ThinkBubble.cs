using Binding;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>A bubble with the thing that a guest thinks of. The player can tap it.</summary>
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

    /// <summary>Called by the button of the bubble.</summary>
    public void ProcessClick() => OnClick?.Invoke();

    protected override void ForgetUser() => OnClick = null;

    protected override void OnDestroy() => Tween.Kill(Transform);
}
