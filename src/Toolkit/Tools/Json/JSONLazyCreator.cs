using System.Text;

namespace Varnholt.Tools;

/// <summary>Stands for a member that does not exist yet, and creates it when something is assigned to it.</summary>
public sealed class JSONLazyCreator(JSONNode parent, string name, IJSONCache cache) : JSONNode
{
    public override string Value
    {
        get => "";
        set => Create(cache.AllocateJSONData(value));
    }

    public override JSONNode? this[string key]
    {
        get => new JSONLazyCreator(this, key, cache);
        set
        {
            if (value != null)
                Add(key, value);
        }
    }

    public override void Add(string? key, JSONNode item) => Create(cache.AllocateJSONClass()).Add(key, item);

    public override void Add(JSONNode item) => Create(cache.AllocateJSONArray()).Add(item);

    public override void ToString(StringBuilder text) { }

    public override void ToString(StringBuilder text, string prefix) { }

    JSONNode Create(JSONNode member)
    {
        parent.Add(name, member);
        return member;
    }
}
