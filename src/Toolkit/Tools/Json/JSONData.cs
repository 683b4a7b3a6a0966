using System.Text;

namespace Varnholt.Tools;

/// <summary>A JSON scalar, as text. Nothing at all stands for null.</summary>
public sealed class JSONData : JSONNode
{
    string? _data;

    public JSONData() { }

    public JSONData(string? value) => Set(value);

    public override string Value
    {
        get => _data ?? JSON.Null;
        set => _data = value;
    }

    public override bool IsNullValue => _data == null;

    public JSONData Set(string? value)
    {
        _data = value;
        return this;
    }

    public override void ToString(StringBuilder text)
    {
        if (_data == null)
        {
            text.Append(JSON.Null);
            return;
        }
        text.Append('"');
        Escape(text, _data);
        text.Append('"');
    }

    public override void ToString(StringBuilder text, string prefix) => ToString(text);
}
