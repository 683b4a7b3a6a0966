using Binding;
using Engine;

namespace Game.Ui;

/// <summary>Lets all movements of its object run while the answer is yes; otherwise they wait at their start.</summary>
public class TweenAnimationEnabledBinding : BoolBinding
{
    List<TweenAnimation> _tweens = [];

    protected override void OnWake()
    {
        _tweens = SceneObject.GetAll<TweenAnimation>();
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        foreach (var tween in _tweens)
        {
            tween.Restart();
            if (!BoolValue)
                tween.Pause();
        }
    }
}
