using System.Text;

namespace Varnholt.Tools;

/// <summary>Makes the nodes of a JSON document.</summary>
public interface IJSONCache
{
    bool InUse { get; }

    /// <summary>The number of nodes that the cache holds for reuse.</summary>
    int PoolSize { get; }

    /// <summary>A builder that everybody shares who writes or reads with this cache.</summary>
    StringBuilder StringBuilder { get; }

    void Init();

    /// <summary>Takes all nodes back.</summary>
    void Free();

    JSONClass AllocateJSONClass();

    JSONArray AllocateJSONArray();

    /// <summary>Makes a scalar; nothing stands for null.</summary>
    JSONData AllocateJSONData(string? value);

    JSONData AllocateJSONData(float value);

    JSONData AllocateJSONData(double value);

    JSONData AllocateJSONData(bool value);

    JSONData AllocateJSONData(int value);
}
