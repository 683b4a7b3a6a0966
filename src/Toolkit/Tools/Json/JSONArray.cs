using System.Text;

namespace Varnholt.Tools;

/// <summary>A JSON array.</summary>
public sealed class JSONArray : JSONNode
{
    readonly List<JSONNode> _list = [];

    public JSONArray Init()
    {
        _list.Clear();
        return this;
    }

    public override int Count => _list.Count;

    public override IEnumerable<JSONNode> Children => _list;

    /// <summary>The item at an index, or nothing; writing past the end appends.</summary>
    public override JSONNode? this[int index]
    {
        get => (uint)index < (uint)_list.Count ? _list[index] : null;
        set
        {
            if (value == null)
                return;
            if ((uint)index < (uint)_list.Count)
                _list[index] = value;
            else
                _list.Add(value);
        }
    }

    public override void Add(string? key, JSONNode item) => _list.Add(item);

    public override void Add(JSONNode item) => _list.Add(item);

    public override JSONNode? Remove(int index)
    {
        var item = this[index];
        if (item != null)
            _list.RemoveAt(index);
        return item;
    }

    public override JSONNode? Remove(JSONNode node) => _list.Remove(node) ? node : null;

    public override void ToString(StringBuilder text)
    {
        text.Append("[ ");
        for (int i = 0; i < _list.Count; i++)
        {
            if (i > 0)
                text.Append(", ");
            _list[i].ToString(text);
        }
        text.Append(" ]");
    }

    public override void ToString(StringBuilder text, string prefix)
    {
        text.Append("[ ");
        var inner = prefix + "   ";
        for (int i = 0; i < _list.Count; i++)
        {
            text.Append(i == 0 ? "\n" : ", \n").Append(inner);
            _list[i].ToString(text, inner);
        }
        text.Append('\n').Append(prefix).Append(']');
    }
}
