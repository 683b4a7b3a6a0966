using Binding;
using Core.Bindings.Components;
using Engine;

namespace Game.Ui;

/// <summary>Sets after how many seconds the movements of its object begin, the next time that they start.</summary>
public class TweenDelayBinding : BaseBinding<FloatProperty>
{
    protected List<TweenAnimation> Tweens { get; private set; } = [];

    protected override void OnWake()
    {
        Tweens = SceneObject.GetAll<TweenAnimation>();
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        foreach (var tween in Tweens)
            tween.Delay = TypedProperty!.Value;
    }
}
