using Engine;

namespace Game.World;

/// <summary>Lets a figure of the interface play animations one after the other. They begin anew whenever it appears.</summary>
public sealed class SkeletonAnimationSequence : Behaviour
{
    public FigureGraphic Skeleton = null!;
    public Entry[] Sequence = [];

    [Authored]
    public sealed class Entry
    {
        /// <summary>Seconds after the animation before this one has begun; 0 waits for its end.</summary>
        public float Delay;
        public bool Loop;
        public string Animation = "";
    }

    protected override void OnEnable()
    {
        if (Skeleton.Tracks is not { } tracks)
            return;
        tracks.Clear(0);
        foreach (var entry in Sequence)
            tracks.Queue(0, entry.Animation, entry.Loop, entry.Delay);
    }
}
