using Engine;

namespace Varnholt.Tools;

/// <summary>Hands out numbers that nobody has had before.</summary>
public sealed class AutoIDs : Asset
{
    [Authored] uint _lastID;

    public uint LastID => _lastID;

    public uint GenerateID() => ++_lastID;
}
