using Engine;
using Varnholt.Tools;

namespace Game.World;

/// <summary>Dresses a figure by chance, but never like the one before it.</summary>
public sealed class SkeletonSkinRandomizer : Behaviour
{
    static readonly Dictionary<string, IEnumerator<string?>> _wardrobes = [];   // by the first skin of each list

    [Authored] string[] _skins = [];

    static SkeletonSkinRandomizer() => GameLoop.OnReset(_wardrobes.Clear);

    protected override void OnWake()
    {
        if (_skins.Length == 0 || Get<FigureRenderer>() is not { } figure)
            return;
        if (!_wardrobes.TryGetValue(_skins[0], out var wardrobe))
        {
            wardrobe = RandomTools.MakeInfiniteSequenceWithNoConsecutiveDuplicates(_skins);
            _wardrobes.Add(_skins[0], wardrobe);
        }
        wardrobe.MoveNext();
        figure.InitialSkin = wardrobe.Current ?? "";
    }
}
