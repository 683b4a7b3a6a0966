using Engine;

namespace DevTools;

/// <summary>
/// How a figure stands on a stage for developers: its clothes, what it does all the time, and the animations that it shows.
/// </summary>
public sealed class SkeletonConfiguration : Behaviour
{
    [Authored]
    public sealed class LayeredAnimation
    {
        public string Animation = "";

        /// <summary>The track on which it plays, over those below it.</summary>
        public int Layer;
    }

    /// <summary>When content names no figure, it is the one of the same object.</summary>
    public FigureRenderer? Skeleton;

    public List<string> Skins = [];
    public List<LayeredAnimation> FixedAnimations = [];

    public List<string> Animations = [];

    protected override void OnWake() => Skeleton ??= Get<FigureRenderer>();

    protected override void OnStart()
    {
        Dress();
        foreach (var layered in FixedAnimations)
            Skeleton!.Tracks!.Set(layered.Layer, layered.Animation, loop: true);
    }

    void Dress()
    {
        if (Skins.Count == 0)
            return;
        var (figure, data) = (Skeleton!.Figure!, Skeleton.Data!);
        var skin = new FigureSkin("Runtime skin");
        skin.Add(data.DefaultSkin);
        foreach (var name in Skins)
            if (data.FindSkin(name) is { } worn)
                skin.Add(worn);
        figure.Skin = skin;
        figure.SetToRest();
        Skeleton.Tracks!.Advance(0);
    }

    /// <summary>
    /// Plays the animation once after those that were added before. False for one that plays all the time, or that the figure does not
    /// have.
    /// </summary>
    public bool TryAddBaseAnimation(string name, Action? onStart = null)
    {
        if (FixedAnimations.Exists(fixedOne => fixedOne.Animation == name))
            return false;
        try
        {
            var entry = Skeleton!.Tracks!.Queue(0, name, loop: false);
            if (onStart != null)
                entry.Started += _ => onStart();
            return true;
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return false;
        }
    }

    public IReadOnlyList<string> GetAnimations() => Animations;

    public string GetSkeletonName()
    {
        var name = Skeleton!.Data!.Name.Split('_')[0];
        return Skins.Count > 0 ? name : $"{name}/{Skeleton.Figure!.Skin.Name}";
    }
}
