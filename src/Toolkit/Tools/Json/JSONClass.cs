using System.Text;

namespace Varnholt.Tools;

/// <summary>A JSON object: named members, in the order in which they were added.</summary>
public sealed class JSONClass : JSONNode
{
    readonly OrderedDictionary<string, JSONNode> _dict = [];
    IJSONCache _cache = JSONDummyCache.Instance;

    public JSONClass Init(IJSONCache cache)
    {
        _dict.Clear();
        _cache = cache;
        return this;
    }

    public override int Count => _dict.Count;

    public override IEnumerable<JSONNode> Children => _dict.Values;

    public IEnumerable<KeyValuePair<string, JSONNode>> Members => _dict;

    public override JSONNode? this[int index]
    {
        get => (uint)index < (uint)Count ? _dict.GetAt(index).Value : null;
        set
        {
            if (value != null && (uint)index < (uint)Count)
                _dict.SetAt(index, value);
        }
    }

    /// <summary>The member of a name; a missing one gives a node that creates it when something is assigned to it.</summary>
    public override JSONNode? this[string key]
    {
        get => _dict.TryGetValue(key, out var member) ? member : new JSONLazyCreator(this, key, _cache);
        set
        {
            if (value != null)
                Add(key, value);
        }
    }

    /// <summary>Adds or replaces a member. Without a name it gets a unique one.</summary>
    public override void Add(string? key, JSONNode item) =>
        _dict[string.IsNullOrEmpty(key) ? Guid.NewGuid().ToString() : key] = item;

    public override void Add(JSONNode item) => Add(null, item);

    public override JSONNode? Remove(string key) => _dict.Remove(key, out var member) ? member : null;

    public override JSONNode? Remove(int index)
    {
        var member = this[index];
        if (member != null)
            _dict.RemoveAt(index);
        return member;
    }

    public override JSONNode? Remove(JSONNode node)
    {
        for (int i = 0; i < Count; i++)
        {
            if (_dict.GetAt(i).Value == node)
                return Remove(i);
        }
        return null;
    }

    public override bool HasKey(string key) => _dict.ContainsKey(key);

    public override void ToString(StringBuilder text)
    {
        text.Append('{');
        bool isFirst = true;
        foreach (var (key, member) in _dict)
        {
            text.Append(isFirst ? "\"" : ", \"");
            Escape(text, key);
            text.Append("\":");
            member.ToString(text);
            isFirst = false;
        }
        text.Append('}');
    }

    public override void ToString(StringBuilder text, string prefix)
    {
        text.Append("{ ");
        var inner = prefix + "   ";
        bool isFirst = true;
        foreach (var (key, member) in _dict)
        {
            text.Append(isFirst ? "\n" : ", \n").Append(inner).Append('"');
            Escape(text, key);
            text.Append("\" : ");
            member.ToString(text, inner);
            isFirst = false;
        }
        text.Append('\n').Append(prefix).Append('}');
    }
}
