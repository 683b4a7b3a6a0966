using System.Globalization;
using System.Text;

namespace Varnholt.Tools;

/// <summary>
/// A value of a JSON document. Every scalar is kept as text and read as what its place needs; what cannot be
/// read counts 0. A node belongs to the cache it came from and is not used after that cache was freed.
/// </summary>
public abstract class JSONNode
{
    /// <summary>The number of nodes created since a cache was last taken into use.</summary>
    public static int Allocations;

    protected JSONNode() => Allocations++;

    public virtual string Value
    {
        get => "";
        set { }
    }

    /// <summary>Whether the value is missing: null without quotes. A text that reads "null" is a text.</summary>
    public virtual bool IsNullValue => false;

    public virtual int Count => 0;

    public virtual IEnumerable<JSONNode> Children => [];

    public virtual JSONNode? this[int index]
    {
        get => null;
        set { }
    }

    public virtual JSONNode? this[string key]
    {
        get => null;
        set { }
    }

    public virtual void Add(string? key, JSONNode item) { }

    public virtual void Add(JSONNode item) { }

    public virtual JSONNode? Remove(string key) => null;

    public virtual JSONNode? Remove(int index) => null;

    public virtual JSONNode? Remove(JSONNode node) => null;

    public virtual bool HasKey(string key) => false;

    public virtual JSONArray? AsArray => this as JSONArray;

    public virtual JSONClass? AsObject => this as JSONClass;

    public int AsInt
    {
        get => int.TryParse(Value, CultureInfo.InvariantCulture, out int number) ? number : 0;
        set => Value = value.ToString(CultureInfo.InvariantCulture);
    }

    public float AsFloat
    {
        get => float.TryParse(Value, CultureInfo.InvariantCulture, out float number) ? number : 0;
        set => Value = value.ToString(CultureInfo.InvariantCulture);
    }

    public double AsDouble
    {
        get => double.TryParse(Value, CultureInfo.InvariantCulture, out double number) ? number : 0;
        set => Value = value.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Whether the text is a switch that is on. A text that is neither true nor false counts as true unless it is empty.</summary>
    public bool AsBool
    {
        get => bool.TryParse(Value, out bool flag) ? flag : Value.Length > 0;
        set => Value = value ? "true" : "false";
    }

    /// <summary>Writes the node on one line.</summary>
    public abstract void ToString(StringBuilder text);

    /// <summary>Writes the node with a line a member, each after the prefix.</summary>
    public abstract void ToString(StringBuilder text, string prefix);

    public override string ToString()
    {
        var text = new StringBuilder();
        ToString(text);
        return text.ToString();
    }

    public string ToString(string prefix)
    {
        var text = new StringBuilder();
        ToString(text, prefix);
        return text.ToString();
    }

    /// <summary>Reads a document; a text without any bracket gives nothing.</summary>
    /// <exception cref="JSONParseException">The text is broken or ends too early.</exception>
    public static JSONNode? Parse(string text, IJSONCache cache) => new JSONReader(text, cache).Read();

    /// <summary>Appends a text with what has a meaning in JSON escaped.</summary>
    public static void Escape(StringBuilder target, string text)
    {
        foreach (char c in text)
        {
            char escaped = c switch
            {
                '\\' => '\\',
                '"' => '"',
                '\n' => 'n',
                '\r' => 'r',
                '\t' => 't',
                '\b' => 'b',
                '\f' => 'f',
                _ => '\0',
            };
            if (escaped == '\0')
                target.Append(c);
            else
                target.Append('\\').Append(escaped);
        }
    }
}
