using Binding;
using Core.Bindings.Components;
using Engine;

namespace Serventa.Lumo.Bindings;

/// <summary>Plays the movements of its object anew with every change, after as many seconds as the property says.</summary>
public class TweenDelayedPlayBinding : BaseBinding<FloatProperty>
{
    List<TweenAnimation> _tweens = [];

    protected override void OnWake()
    {
        _tweens = SceneObject.GetAll<TweenAnimation>();
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (instant)
            return;
        foreach (var tween in _tweens)
        {
            tween.Delay = TypedProperty!.Value;
            tween.Restart();
        }
    }
}
