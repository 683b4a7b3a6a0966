using System.Text;

namespace Varnholt.Tools;

/// <summary>Hands out nodes that all return at once, so that documents of a known size allocate none.</summary>
public sealed class JSONCache : JSONDummyCache
{
    readonly JSONCacheLine<JSONData> _jsonDataCache = new(128, 16);
    readonly JSONCacheLine<JSONClass> _jsonClassCache = new(64, 8);
    readonly JSONCacheLine<JSONArray> _jsonArrayCache = new(64, 8);
    readonly StringBuilder _stringBuilder = new(1024);
    bool _inUse;

    public override bool InUse => _inUse;

    public override int PoolSize => _jsonDataCache.PoolSize + _jsonClassCache.PoolSize + _jsonArrayCache.PoolSize;

    public override StringBuilder StringBuilder => _stringBuilder;

    public override void Init()
    {
        _inUse = true;
        JSONNode.Allocations = 0;
    }

    public override void Free()
    {
        _jsonDataCache.Free();
        _jsonClassCache.Free();
        _jsonArrayCache.Free();
        _stringBuilder.Clear();
        _inUse = false;
    }

    public override JSONClass AllocateJSONClass() => _jsonClassCache.New().Init(this);

    public override JSONArray AllocateJSONArray() => _jsonArrayCache.New().Init();

    public override JSONData AllocateJSONData(string? value) => _jsonDataCache.New().Set(value);
}
