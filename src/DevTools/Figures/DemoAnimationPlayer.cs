using Engine;

namespace DevTools;

/// <summary>Lets the figure below it show all its animations once, and writes under it which one it is: "developers/figure".</summary>
public sealed class DemoAnimationPlayer : Behaviour
{
    [DrawnAs("developers/figure")]
    static void Show() => Assets.Template("templates/developers/figure")!.Copy();

    protected override void OnStart()
    {
        var (label, figure) = (GetInChildren<Text>()!, GetInChildren<SkeletonConfiguration>()!);
        var (name, animations) = (figure.GetSkeletonName(), figure.GetAnimations());
        if (animations.Count > 0)
            Tell(0);
        for (var i = 0; i < animations.Count; i++)
        {
            var shown = i;
            figure.TryAddBaseAnimation(animations[i], () => Tell(shown));
        }

        void Tell(int index) => label.Content = $"{name}\n{animations[index]}\n[{index + 1}/{animations.Count}]";
    }
}
