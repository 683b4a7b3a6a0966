using Engine;

namespace Varnholt.Tools;

/// <summary>Inserts functions into the frame, beside the first step named T. False when there is no such step.</summary>
public static class UpdateLoopUtils
{
    /// <param name="loop">The tree of steps; replaced by one that has the new entry.</param>
    /// <param name="id">The type that names the new entry.</param>
    public static bool SetBefore<T>(ref FrameStep loop, Action function, Type id) =>
        Insert(ref loop, typeof(T), new FrameStep(id, function), 0);

    /// <inheritdoc cref="SetBefore{T}"/>
    public static bool SetAfter<T>(ref FrameStep loop, Action function, Type id) =>
        Insert(ref loop, typeof(T), new FrameStep(id, function), 1);

    static bool Insert(ref FrameStep parent, Type marker, FrameStep entry, int offset)
    {
        var children = parent.Children;
        for (int i = 0; i < children.Length; i++)
        {
            if (children[i].Id == marker)
            {
                int at = i + offset;
                parent = parent with { Children = [.. children[..at], entry, .. children[at..]] };
                return true;
            }

            var child = children[i];
            if (Insert(ref child, marker, entry, offset))
            {
                var changed = (FrameStep[])children.Clone();
                changed[i] = child;
                parent = parent with { Children = changed };
                return true;
            }
        }
        return false;
    }
}
