using Engine;

namespace Game.Ui;

/// <summary>Plays and checks animations that a template names.</summary>
static class FigureAnimations
{
    /// <summary>Repeats an animation; without a name the figure stands as it was drawn.</summary>
    public static void Loop(this IFigureOwner figure, string animation)
    {
        if (animation != "")
        {
            figure.Tracks?.Set(0, animation, loop: true);
            return;
        }
        figure.Tracks?.Clear(0);
        figure.Figure?.SetToRest();
    }

    /// <summary>Reports a name that no animation of the figure has.</summary>
    public static void Check(this IFigureOwner? figure, string animation, Action<string> report)
    {
        if (animation != "" && figure?.Data is { } data && data.FindAnimation(animation) == null)
            report($"{data.Name} has no animation \"{animation}\"{Nearest.Hint(animation, data.Animations.ConvertAll(a => a.Name))}");
    }
}
