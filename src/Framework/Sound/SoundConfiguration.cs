using Engine;
using Varnholt.Tools.Collections;

namespace SVCore;

/// <summary>The sound events of the interface.</summary>
public sealed class SoundConfiguration : Asset
{
    [Authored(HasEveryKey = true)] public SerializedClipsDictionary Events = [];

    [Authored]
    public sealed class SerializedClipsDictionary : EngineSerializedDictionary<UISoundType, EventReference>;
}
