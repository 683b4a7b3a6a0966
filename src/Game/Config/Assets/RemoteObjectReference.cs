using System.Threading;
using Engine;
using Newtonsoft.Json;

namespace Game.Config;

/// <summary>The address of an asset that is only loaded when it is needed. In content it is written as that address alone.</summary>
[Authored, JsonObject(MemberSerialization.OptIn)]
public class RemoteObjectReference<T> where T : EngineObject
{
    [Authored, JsonProperty] string _address = "";

    public RemoteObjectReference() { }

    public RemoteObjectReference(string address) => _address = address;

    public string Address => _address;

    public static RemoteObjectReference<T> Parse(string address) => new(address);

    /// <inheritdoc cref="RemoteAssetHandle{T}.Load"/>
    public Task<RemoteAssetHandle<T>?> LoadAsync(CancellationToken token = default) => RemoteAssetHandle<T>.Load(_address, token);
}
