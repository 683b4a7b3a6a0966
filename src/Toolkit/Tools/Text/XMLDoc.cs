using System.Globalization;

namespace Varnholt.Tools;

/// <summary>
/// An element of a small, forgiving subset of XML, and the document itself. Names and keys are lower case;
/// a document around a single element takes that element's content over as its own.
/// </summary>
public sealed class XMLDoc
{
    // Deeper texts are broken or hostile; reading them would exhaust the stack.
    const int DeepestNesting = 256;

    readonly bool _buildKeyValues;

    /// <summary>Makes an empty element below the parent.</summary>
    public XMLDoc(XMLDoc? parent, bool buildKeyValues)
    {
        ParentNode = parent;
        _buildKeyValues = buildKeyValues;
    }

    /// <summary>Reads a document.</summary>
    /// <param name="buildKeyValues">Whether elements with "key" and "val" attributes fill <see cref="KeyValues"/>.</param>
    /// <exception cref="FormatException">An attribute occurs twice in a tag, or elements are nested without end.</exception>
    public XMLDoc(string source, bool buildKeyValues)
    {
        _buildKeyValues = buildKeyValues;
        int position = 0;
        // A closing tag too many ends a reading early; what follows it still belongs to the document.
        while (position < source.Length)
            BuildFromString(source, ref position, depth: 0);
        TrimRoot();
    }

    public Dictionary<string, string> Attributes { get; private set; } = [];

    /// <summary>The texts that the children declare with "key" and "val" attributes.</summary>
    public Dictionary<string, string> KeyValues { get; private set; } = [];

    public XMLDoc? ParentNode { get; private set; }

    public string? NodeName { get; private set; }

    public string? NodeValue { get; private set; }

    public List<XMLDoc> Childs { get; private set; } = [];

    public string? GetAttribute(string name) => Attributes.GetValueOrDefault(name.ToLowerInvariant());

    public bool HasAttribute(string name) => Attributes.ContainsKey(name.ToLowerInvariant());

    public XMLDoc? FindChild(string name) => Childs.Find(child => child.NodeName == name.ToLowerInvariant());

    public XMLDoc? NextSibling()
    {
        if (ParentNode == null)
            return null;
        int next = ParentNode.Childs.IndexOf(this) + 1;
        return next > 0 && next < ParentNode.Childs.Count ? ParentNode.Childs[next] : null;
    }

    public bool GetAttribDef(string name, bool defaultValue) => Parse(GetAttribute(name), defaultValue);

    public string GetAttribDef(string name, string defaultValue) => GetAttribute(name) ?? defaultValue;

    public int GetAttribDef(string name, int defaultValue) => Parse(GetAttribute(name), defaultValue);

    public float GetAttribDef(string name, float defaultValue) => Parse(GetAttribute(name), defaultValue);

    public double GetAttribDef(string name, double defaultValue) => Parse(GetAttribute(name), defaultValue);

    public bool GetValByKey(string name, bool defaultValue) => Parse(ValueOf(name), defaultValue);

    public string GetValByKey(string name, string defaultValue) => ValueOf(name) ?? defaultValue;

    public int GetValByKey(string name, int defaultValue) => Parse(ValueOf(name), defaultValue);

    public float GetValByKey(string name, float defaultValue) => Parse(ValueOf(name), defaultValue);

    public double GetValByKey(string name, double defaultValue) => Parse(ValueOf(name), defaultValue);

    public XMLDoc AddChild()
    {
        var child = new XMLDoc(this, _buildKeyValues);
        Childs.Add(child);
        return child;
    }

    void BuildFromString(string text, ref int position, int depth)
    {
        if (depth > DeepestNesting)
            throw new FormatException($"XML> Elements are nested too deeply (at {position})");

        while (position < text.Length)
        {
            int open = SkipDeclarations(text, Find(text, '<', position));
            if (open < 0 || open + 1 >= text.Length)
            {
                position = text.Length;
                return;
            }
            if (text[open + 1] == '/')
            {
                var value = text[(FindBack(text, '>', open) + 1)..open].Trim();
                if (value.Length > 0)
                    NodeValue = value;
                position = open + 1;
                return;
            }

            // A quote that is never closed hides the end of its tag, which then reaches to the end of the text.
            int close = Find(text, '>', open);
            if (close < 0)
                close = text.Length;
            bool isWhole = text[close - 1] == '/';

            var child = AddChild();
            child.ConstructFrom(text[(open + 1)..(isWhole ? close - 1 : close)], open + 1);
            position = Math.Min(close + 1, text.Length);
            if (!isWhole)
                child.BuildFromString(text, ref position, depth + 1);
        }
    }

    /// <summary>Reads the inside of a tag, such as: name a="1" b c=2</summary>
    void ConstructFrom(string tag, int position)
    {
        if (tag.Length == 0)
            Prod.LogWarning("XML> Void group detected");

        string key = "", value = "";
        bool isFirst = true;
        for (int i = SkipBlanks(tag, 0); i < tag.Length; i = SkipBlanks(tag, i))
        {
            int start = i;
            i = EndOfWord(tag, i);
            var word = tag[start..i];
            i = SkipBlanks(tag, i);
            bool hasValue = i < tag.Length && tag[i] == '=';
            if (hasValue)
                i++;

            if (isFirst && !hasValue)
            {
                NodeName = word.ToLowerInvariant();
                isFirst = false;
                continue;
            }
            isFirst = false;
            if (word.Length == 0)
                continue;

            var text = "";
            if (hasValue && !ReadValue(tag, ref i, out text))
            {
                Prod.LogError("XML> Value not closed");
                break;
            }
            if (!Attributes.TryAdd(word.ToLowerInvariant(), text))
                throw new FormatException($"XML> The attribute '{word}' occurs twice in one tag (at {position + start})");

            if (word == "key")
                key = text.ToLowerInvariant();
            else if (word == "val")
                value = text;
        }

        if (_buildKeyValues && key.Length > 0)
            ParentNode!.KeyValues[key] = value;
    }

    /// <summary>Takes the place of the only element of the document.</summary>
    void TrimRoot()
    {
        if (Childs.Count != 1)
            return;
        var only = Childs[0];
        Childs = only.Childs;
        foreach (var child in Childs)
            child.ParentNode = this;
        (Attributes, only.Attributes) = (only.Attributes, Attributes);
        (KeyValues, only.KeyValues) = (only.KeyValues, KeyValues);
    }

    static bool ReadValue(string tag, ref int i, out string value)
    {
        i = SkipBlanks(tag, i);
        int start = i;
        if (i < tag.Length && tag[i] == '"')
        {
            int end = tag.IndexOf('"', i + 1);
            i = end + 1;
            value = end < 0 ? "" : Unescape(tag[(start + 1)..end]);
            return end >= 0;
        }
        i = EndOfWord(tag, i);
        value = Unescape(tag[start..i]);
        return true;
    }

    static string Unescape(string value) => value.Replace("&quot;", "\"");

    /// <summary>The place of the next tag from here on that is no comment, declaration or instruction.</summary>
    static int SkipDeclarations(string text, int open)
    {
        while (open >= 0 && open + 1 < text.Length && text[open + 1] is '!' or '?')
        {
            bool isComment = string.CompareOrdinal(text, open + 2, "--", 0, 2) == 0;
            int end = isComment ? text.IndexOf("-->", open + 4, StringComparison.Ordinal) : Find(text, '>', open);
            open = end < 0 ? -1 : Find(text, '<', end);
        }
        return open;
    }

    static int Find(string text, char wanted, int from)
    {
        bool isQuoted = false;
        for (int i = from; i < text.Length; i++)
        {
            if (text[i] == '"')
                isQuoted = !isQuoted;
            else if (text[i] == wanted && !isQuoted)
                return i;
        }
        return -1;
    }

    static int FindBack(string text, char wanted, int from)
    {
        bool isQuoted = false;
        for (int i = from - 1; i >= 0; i--)
        {
            if (text[i] == '"')
                isQuoted = !isQuoted;
            else if (text[i] == wanted && !isQuoted)
                return i;
        }
        return -1;
    }

    static int EndOfWord(string tag, int i)
    {
        while (i < tag.Length && tag[i] != '=' && !IsBlank(tag[i]))
            i++;
        return i;
    }

    static int SkipBlanks(string tag, int i)
    {
        while (i < tag.Length && IsBlank(tag[i]))
            i++;
        return i;
    }

    static bool IsBlank(char c) => c is ' ' or '\t' or '\n' or '\r';

    string? ValueOf(string key) => KeyValues.GetValueOrDefault(key.ToLowerInvariant());

    static T Parse<T>(string? text, T defaultValue) where T : IParsable<T> =>
        T.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : defaultValue;
}
