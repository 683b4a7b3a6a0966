namespace Game.Ui;

/// <summary>Plays the movements of its object anew with every change, after as many seconds as the property says.</summary>
public class TweenDelayedPlayBinding : TweenDelayBinding
{
    protected override void OnValueUpdated(bool instant)
    {
        if (instant)
            return;
        base.OnValueUpdated(instant);
        foreach (var tween in Tweens)
            tween.Restart();
    }
}
