using System.Text;

namespace Varnholt.Tools;

/// <summary>Where the nodes of a JSON document come from.</summary>
public interface IJSONCache
{
    bool InUse { get; }

    /// <summary>Nodes that it holds for reuse.</summary>
    int PoolSize { get; }

    /// <summary>Shared by everybody who writes or reads with this cache.</summary>
    StringBuilder StringBuilder { get; }

    void Init();

    /// <summary>Takes all nodes back.</summary>
    void Free();

    JSONClass AllocateJSONClass();

    JSONArray AllocateJSONArray();

    /// <summary>A scalar; nothing stands for null.</summary>
    JSONData AllocateJSONData(string? value);

    JSONData AllocateJSONData(float value);

    JSONData AllocateJSONData(double value);

    JSONData AllocateJSONData(bool value);

    JSONData AllocateJSONData(int value);
}
