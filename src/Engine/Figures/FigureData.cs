namespace Engine;

/// <summary>A part that turns about its pivot and takes along whatever hangs on it. Parents come before their children.</summary>
readonly record struct FigureBone(string Name, int Parent, Vector2 Pivot);

/// <summary>A place in the drawing order that shows one picture at a time.</summary>
/// <param name="Limb">All ink of a limb is drawn before all its colour.</param>
/// <param name="Shows">The picture at first, by name; none when it is hidden.</param>
/// <param name="IsUpright">It goes where its hand goes, but turns only by itself.</param>
readonly record struct FigureSlot(string Name, int Bone, int Limb, string? Shows, bool IsUpright = false);

/// <summary>
/// A figure as it is authored: parts, pictures, skins and animations. Shared by all that look like it.
/// docs/figures.md shows the format.
/// </summary>
public sealed class FigureData : Asset
{
    internal FigureData(FigureScript script) => Script = script;

    /// <summary>What the figure looks like when nothing else is said.</summary>
    public FigureSkin DefaultSkin { get; } = new("default");

    public List<FigureSkin> Skins { get; } = [];

    public List<FigureAnimation> Animations { get; } = [];

    /// <summary>The skin of a name, or nothing.</summary>
    public FigureSkin? FindSkin(string name) => name == DefaultSkin.Name ? DefaultSkin : Skins.Find(s => s.Name == name);

    public FigureAnimation? FindAnimation(string name) => Animations.Find(a => a.Name == name);

    /// <summary>The number of a part that shows pictures, -1 when there is none of that name.</summary>
    public int FindSlot(string name) => Array.FindIndex(Slots, s => s.Name == name);

    /// <summary>Things to try out in its places, for developers who look at it.</summary>
    internal FigureSkin Samples { get; } = new("samples");

    internal FigureScript Script { get; }

    internal FigureBone[] Bones { get; set; } = [];

    /// <summary>In drawing order, limb by limb.</summary>
    internal FigureSlot[] Slots { get; set; } = [];

    internal int LimbCount => LimbStarts.Length - 1;

    /// <summary>The first slot of each limb, and the end of the last.</summary>
    internal int[] LimbStarts { get; set; } = [0];

    internal BonePose[] RestPose { get; set; } = [];

    /// <summary>The point of the drawing on which the figure stands.</summary>
    internal Vector2 Origin { get; set; }

    /// <summary>The whole drawing, in its own units with y downwards.</summary>
    internal Rect Canvas { get; set; }

    internal float PixelsPerUnit { get; set; } = 100;

    internal int FindBone(string name) => Array.FindIndex(Bones, b => b.Name == name);
}
