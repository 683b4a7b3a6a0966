namespace Engine;

/// <summary>A movement of a figure: how its parts turn, what they show, and in which order they are drawn.</summary>
public sealed class FigureAnimation
{
    internal FigureAnimation(string name, float length, bool loops) => (Name, Length, Loops) = (name, length, loops);

    public string Name { get; }

    /// <summary>How long the animation lasts, in seconds.</summary>
    public float Length { get; }

    public bool Loops { get; }

    internal List<BoneTrack> Bones { get; } = [];

    internal List<SlotTrack> Slots { get; } = [];

    internal bool Moves(int bone)
    {
        foreach (var track in Bones)
            if (track.Bone == bone)
                return true;
        return false;
    }

    /// <summary>The moment to show after so many seconds.</summary>
    internal float TimeAt(float seconds) =>
        !Loops || Length <= 0 ? Math.Clamp(seconds, 0, Length) : seconds - MathF.Floor(seconds / Length) * Length;

    /// <summary>Which limbs are drawn first and last from a moment on.</summary>
    internal List<(float Time, int[] Limbs)> Orders { get; } = [];

    /// <summary>The limbs that a <see cref="FigureFront"/> draws, at their own depth.</summary>
    internal int[] Apart { get; set; } = [];
}

/// <summary>What a part shows, by name, from a moment on. No name hides it.</summary>
readonly record struct SlotTrack(int Slot, (float Time, string? Shows)[] Keys)
{
    public string? At(float time)
    {
        var i = Keys.Length - 1;
        while (i > 0 && Keys[i].Time > time + 1e-5f)
            i--;
        return Keys[i].Shows;
    }
}

/// <summary>How one part turns. Between keys without an ease it goes smoothly through them, resting only where it turns back.</summary>
sealed class BoneTrack
{
    public readonly record struct Key(float Time, BonePose Pose, Ease Ease);

    readonly Key[] _keys;
    readonly BonePose[] _slopes;   // a second

    public BoneTrack(int bone, Key[] keys, float length, bool loops)
    {
        Bone = bone;
        if (loops && keys.Length > 1 && keys[^1].Time < length - 1e-4f)
            keys = [.. keys, keys[0] with { Time = length }];
        _keys = keys;
        _slopes = new BonePose[keys.Length];
        var closes = loops && keys.Length > 2 && keys[^1].Pose == keys[0].Pose;
        for (var i = 0; i < keys.Length; i++)
        {
            var isEnd = i == 0 || i == keys.Length - 1;
            if (isEnd && !closes)
                continue;
            _slopes[i] = Slope(isEnd ? keys.Length - 2 : i - 1, isEnd ? keys.Length - 1 : i, isEnd ? 0 : i, isEnd ? 1 : i + 1);
        }
    }

    public int Bone { get; }

    public BonePose At(float time)
    {
        if (time <= _keys[0].Time)
            return _keys[0].Pose;
        for (var i = 1; i < _keys.Length; i++)
        {
            ref readonly var key = ref _keys[i];
            if (time >= key.Time)
                continue;
            ref readonly var last = ref _keys[i - 1];
            var span = key.Time - last.Time;
            var t = (time - last.Time) / span;
            if (key.Ease != Ease.Unset)
                return BonePose.Lerp(last.Pose, key.Pose, Easing.Evaluate(key.Ease, t));
            var (t2, t3) = (t * t, t * t * t);
            return last.Pose * (2 * t3 - 3 * t2 + 1) + _slopes[i - 1] * ((t3 - 2 * t2 + t) * span)
                + key.Pose * (3 * t2 - 2 * t3) + _slopes[i] * ((t3 - t2) * span);
        }
        return _keys[^1].Pose;
    }

    /// <summary>The slope at a key, from the way to it and the way from it.</summary>
    BonePose Slope(int from, int at, int atAgain, int to)
    {
        var before = (_keys[at].Pose + _keys[from].Pose * -1) * (1 / Math.Max(_keys[at].Time - _keys[from].Time, 1e-4f));
        var after = (_keys[to].Pose + _keys[atAgain].Pose * -1) * (1 / Math.Max(_keys[to].Time - _keys[atAgain].Time, 1e-4f));
        return new(new(Mean(before.Turn.X, after.Turn.X), Mean(before.Turn.Y, after.Turn.Y), Mean(before.Turn.Z, after.Turn.Z)),
            new(Mean(before.Scale.X, after.Scale.X), Mean(before.Scale.Y, after.Scale.Y)));

        // The harmonic mean never lets the curve shoot beyond a key.
        static float Mean(float a, float b) => a * b <= 0 ? 0 : 2 * a * b / (a + b);
    }
}
