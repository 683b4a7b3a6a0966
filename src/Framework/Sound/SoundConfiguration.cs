using Engine;
using Varnholt.Tools.Collections;

namespace SVCore;

/// <summary>Which event each sound of the interface is.</summary>
public sealed class SoundConfiguration : Asset
{
    [Authored(HasEveryKey = true)] public SerializedClipsDictionary Events = [];

    [Authored]
    public sealed class SerializedClipsDictionary : EngineSerializedDictionary<UISoundType, EventReference>;
}
