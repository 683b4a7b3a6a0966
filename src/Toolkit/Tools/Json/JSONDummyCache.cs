using System.Globalization;
using System.Text;

namespace Varnholt.Tools;

/// <summary>Creates every node anew, for documents that are kept.</summary>
public class JSONDummyCache : IJSONCache
{
    internal static readonly JSONDummyCache Instance = new();

    public virtual bool InUse => false;

    public virtual int PoolSize => 0;

    public virtual StringBuilder StringBuilder => new();

    public virtual void Init() { }

    public virtual void Free() { }

    public virtual JSONClass AllocateJSONClass() => new JSONClass().Init(this);

    public virtual JSONArray AllocateJSONArray() => new();

    public virtual JSONData AllocateJSONData(string? value) => new(value);

    public JSONData AllocateJSONData(float value) => AllocateJSONData(value.ToString(CultureInfo.InvariantCulture));

    public JSONData AllocateJSONData(double value) => AllocateJSONData(value.ToString(CultureInfo.InvariantCulture));

    public JSONData AllocateJSONData(bool value) => AllocateJSONData(value ? "true" : "false");

    public JSONData AllocateJSONData(int value) => AllocateJSONData(value.ToString(CultureInfo.InvariantCulture));
}
