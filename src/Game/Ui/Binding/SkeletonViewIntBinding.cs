using Binding;
using Engine;

namespace Game.Ui;

/// <summary>Lets the figure on its object repeat the animation that belongs to the number.</summary>
public class SkeletonViewIntBinding : IntBinding
{
    [Authored]
    public sealed class NumberedAnimation
    {
        public int Value;
        public string Animation = "";
    }

    public string DefaultAnimation = "";
    public NumberedAnimation[] Animations = [];

    protected override void OnValueUpdated(bool instant) => Get<IFigureOwner>()?.Loop(GetAnimationName(IntValue));

    string GetAnimationName(int value) => Array.Find(Animations, numbered => numbered.Value == value)?.Animation ?? DefaultAnimation;

    public override void CheckContent(Action<string> report)
    {
        base.CheckContent(report);
        Get<IFigureOwner>().Check(DefaultAnimation, report);
        foreach (var numbered in Animations)
            Get<IFigureOwner>().Check(numbered.Animation, report);
    }
}
