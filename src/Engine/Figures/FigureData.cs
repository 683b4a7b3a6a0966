namespace Engine;

/// <summary>A part that turns about its pivot and takes along whatever hangs on it. Parents come before their children.</summary>
readonly record struct FigureBone(string Name, int Parent, Vector2 Pivot);

/// <summary>A place in the drawing order that shows one picture at a time.</summary>
/// <param name="Limb">The limb that it belongs to. All ink of a limb is drawn before all its colour.</param>
/// <param name="Shows">The picture at first, by name; none when it is hidden.</param>
/// <param name="IsUpright">Whether it goes where its hand goes, but turns only by itself.</param>
readonly record struct FigureSlot(string Name, int Bone, int Limb, string? Shows, bool IsUpright = false);

/// <summary>
/// A figure as it is authored: parts, pictures, skins and animations. Shared by all that look like it, and put together
/// from its drawing when somebody first shows it. docs/figures.md shows the format.
/// </summary>
public sealed class FigureData : Asset, IContentCheck
{
    readonly Func<FigureShape> _build;
    FigureShape? _shape;

    internal FigureData(FigureScript script, Func<FigureShape> build) => (Script, _build) = (script, build);

    /// <summary>What the figure looks like when nothing else is said.</summary>
    public FigureSkin DefaultSkin => Shape.DefaultSkin;

    public List<FigureSkin> Skins => Shape.Skins;

    public List<FigureAnimation> Animations => Shape.Animations;

    /// <summary>The skin of a name, or nothing.</summary>
    public FigureSkin? FindSkin(string name) => name == DefaultSkin.Name ? DefaultSkin : Shape.Skins.Find(s => s.Name == name);

    public FigureAnimation? FindAnimation(string name) => Shape.Animations.Find(a => a.Name == name);

    /// <summary>The number of a part that shows pictures, -1 when there is none of that name.</summary>
    public int FindSlot(string name) => Shape.FindSlot(name);

    /// <summary>Reads the drawing now rather than when the figure first appears, where it would cost a frame some milliseconds.</summary>
    public void Prepare() => _ = Shape;

    /// <summary>
    /// Prepares the figure with its pictures, so that it can be seen the moment it appears. It also ends when the figure is let go
    /// meanwhile.
    /// </summary>
    public async Task PrepareAsync()
    {
        var shape = Shape;
        if (Graphics.IsLive)
            await Wait.Until(() => _shape != shape || shape.DefaultSkin.IsReady);
    }

    /// <summary>
    /// Keeps the pictures of a prepared figure that it shares with one that was just let go, such as the fork in its hand.
    /// </summary>
    public void Keep()
    {
        if (Graphics.IsLive)
            _ = _shape?.DefaultSkin.IsReady;
    }

    /// <summary>
    /// Lets the animations and pictures of a figure go that nobody will show for a long time; they are made again when somebody does.
    /// Whoever shows it now keeps what he has.
    /// </summary>
    public void LetGo()
    {
        _shape?.DefaultSkin.LetGo();
        _shape = null;
    }

    internal FigureScript Script { get; }

    internal FigureShape Shape => _shape ??= _build();

    internal int FindBone(string name) => Shape.FindBone(name);

    void IContentCheck.CheckContent(Action<string> report)
    {
        foreach (var skin in Shape.Skins)
            skin.Prepare();
    }
}

/// <summary>What a figure's script and its drawing are together.</summary>
sealed class FigureShape
{
    public FigureSkin DefaultSkin { get; } = new("default");

    public List<FigureSkin> Skins { get; } = [];

    public List<FigureAnimation> Animations { get; } = [];

    /// <summary>Things to try out in the figure's hands, for developers who look at it.</summary>
    public FigureSkin Samples { get; } = new("samples");

    public FigureBone[] Bones { get; set; } = [];

    /// <summary>The places of the pictures in drawing order, limb by limb.</summary>
    public FigureSlot[] Slots { get; set; } = [];

    public int LimbCount => LimbStarts.Length - 1;

    /// <summary>The first slot of each limb, and the end of the last.</summary>
    public int[] LimbStarts { get; set; } = [0];

    public BonePose[] RestPose { get; set; } = [];

    /// <summary>The point of the drawing on which the figure stands.</summary>
    public Vector2 Origin { get; set; }

    /// <summary>The whole drawing, in its own units with y downwards.</summary>
    public Rect Canvas { get; set; }

    public float PixelsPerUnit { get; set; } = 100;

    public int FindSlot(string name) => Array.FindIndex(Slots, s => s.Name == name);

    public int FindBone(string name) => Array.FindIndex(Bones, b => b.Name == name);
}
