/*
 * Builds a tree of nodes in one pass over the characters. Read gathers plain characters in a
 * token; a colon turns the token into a name, and a comma or closing bracket turns it into a value
 * of the innermost open container. The stack holds the containers still open. All methods share
 * _at, and the helpers that move it leave it on the last character they used, because the loop in
 * Read then steps on.
 */
using System.Globalization;
using System.Text;

namespace Varnholt.Tools;

/// <summary>
/// Reads JSON that people may have edited: names and values need no quotes, a comma too many does no harm.
/// What would lose data is an error: an open quote or bracket, a closing one too many, a second document.
/// </summary>
sealed class JSONReader(string text, IJSONCache cache)
{
    // Deeper texts are broken or hostile; whoever walks them would exhaust the stack.
    const int DeepestNesting = 128;

    readonly Stack<JSONNode> _open = new();
    /// <summary>
    /// The builder is borrowed from the cache, so nothing else may use it while a text is being
    /// read.
    /// </summary>
    readonly StringBuilder _token = cache.StringBuilder.Clear();
    bool _isQuoted;   // the token had quotes, so it counts even when it is empty
    string _name = "";
    int _at;

    public JSONNode? Read()
    {
        JSONNode? root = null;
        for (_at = 0; _at < text.Length; _at++)
        {
            char c = text[_at];
            switch (c)
            {
                case '{' or '[':
                    if (root != null && _open.Count == 0)
                        throw Error("JSON Parse: More than one document");
                    Open(c == '{' ? cache.AllocateJSONClass() : cache.AllocateJSONArray());
                    root ??= _open.Peek();
                    break;
                case '}' or ']':
                    if (_open.Count == 0)
                        throw Error("JSON Parse: Too many closing brackets");
                    // The last value has no comma after it, so it must be added before its
                    // container leaves the stack.
                    AddToken();
                    _open.Pop();
                    break;
                case ':':
                    // Taking the token also resets _isQuoted; otherwise {"a":} would gain an empty
                    // text as the value of a.
                    _name = TakeToken().Trim();
                    break;
                case ',':
                    AddToken();
                    break;
                case '"':
                    ReadQuoted();
                    break;
                case '\\':
                    _at++;
                    break;
                case ' ' or '\t' or '\n' or '\r':
                    break;
                default:
                    _token.Append(c);
                    break;
            }
        }
        if (_open.Count > 0)
            throw Error("JSON Parse: The text ends before its closing brackets");
        _token.Clear();
        return root;
    }

    void Open(JSONNode container)
    {
        if (_open.Count >= DeepestNesting)
            throw Error("JSON Parse: Brackets are nested too deeply");
        // The order matters: the container joins its parent under the waiting name, and only then
        // is the name cleared and the container pushed. In {a:[1]} the array is added as a, and 1
        // then goes into the array.
        AddToParent(container);
        TakeToken();
        _name = "";
        _open.Push(container);
    }

    void AddToken()
    {
        // Kept first, since TakeToken resets it. An empty token without quotes adds nothing, so
        // [1,,2] has two values and the comma after a nested bracket does no harm.
        bool isQuoted = _isQuoted;
        var token = TakeToken();
        if (isQuoted || token.Length > 0)
        {
            bool isNull = !isQuoted && token.Equals(JSON.Null, StringComparison.OrdinalIgnoreCase);
            AddToParent(cache.AllocateJSONData(isNull ? null : token));
        }
        _name = "";
    }

    void AddToParent(JSONNode node)
    {
        if (_open.Count == 0)
            return;
        var parent = _open.Peek();
        if (parent is JSONArray)
            parent.Add(node);
        else if (_name.Length > 0)
            parent.Add(_name, node);
    }

    string TakeToken()
    {
        var token = _token.ToString();
        _token.Clear();
        _isQuoted = false;
        return token;
    }

    void ReadQuoted()
    {
        // Errors name the opening quote, since the end of the text would not show which one was
        // left open.
        int start = _at;
        _isQuoted = true;
        for (_at++; _at < text.Length && text[_at] != '"'; _at++)
        {
            if (text[_at] == '\\')
                ReadEscaped(start);
            else if (text[_at] is not ('\n' or '\r'))
                _token.Append(text[_at]);
        }
        if (_at >= text.Length)
            throw new JSONParseException("JSON Parse: Quotation marks seems to be messed up.", start);
    }

    void ReadEscaped(int quoteStart)
    {
        if (++_at >= text.Length)
            throw new JSONParseException("JSON Parse: Quotation marks seems to be messed up.", quoteStart);
        _token.Append(text[_at] switch
        {
            't' => '\t',
            'r' => '\r',
            'n' => '\n',
            'b' => '\b',
            'f' => '\f',
            'u' => ReadCodeUnit(),
            var other => other,
        });
    }

    char ReadCodeUnit()
    {
        if (_at + 4 >= text.Length
            || !ushort.TryParse(text.AsSpan(_at + 1, 4), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out ushort unit))
            throw Error("JSON Parse: A character code needs four hexadecimal digits");
        _at += 4;
        return (char)unit;
    }

    JSONParseException Error(string message) => new(message, _at);
}
