using System.Linq;
using System.Reflection;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// Reads one content file. An attribute fills a field; a child element named like a field fills a record or a list.
/// Mistakes are reported and the rest is read. References to scene objects are resolved when the file is complete.
/// </summary>
public sealed class ContentReader(string path)
{
    const string EntryName = "Entry", KeyName = "key";

    readonly List<Action> _references = [];
    readonly List<Component> _needed = [];
    readonly List<Asset> _parts = [];

    /// <summary>The asset's own path, without an ending.</summary>
    public string Path { get; } = path;

    public SceneObject? Root { get; set; }

    /// <summary>The element that filled the parameters of this template, and so may hold the mistake.</summary>
    internal XElement? User { get; init; }

    /// <summary>Notes a component that another one brought along; the file may still say what it looks like.</summary>
    internal void AddNeeded(Component component) => _needed.Add(component);

    internal Component? TakeNeeded(SceneObject owner, Type type)
    {
        var found = _needed.Find(c => c.SceneObject == owner && c.GetType() == type);
        if (found != null)
            _needed.Remove(found);
        return found;
    }

    public void Report(XObject place, string text) =>
        Assets.Report(ContentProblem.At(place, User == null ? text : $"{text} (for {ContentProblem.At(User, "").Place})"));

    /// <summary>Fills the authored fields of an object from an element's attributes and children.</summary>
    public void Fill(object target, XElement element, SceneObject? owner = null, params ReadOnlySpan<string> skip)
    {
        FillAttributes(target, element, owner, skip);
        foreach (var child in element.Elements())
        {
            if (AuthoredField.Find(target.GetType(), child.Name.LocalName) is { } field)
                FillFromElement(target, field, child, owner);
            else
                Report(child, $"{target.GetType().Name} has no field \"{child.Name.LocalName}\"{FieldHint(target, child.Name.LocalName)}");
        }
        ContentCheck.RememberPlace(target, element);
        (target as IAuthoredHooks)?.AfterFill();
    }

    internal void FillAttributes(object target, XElement element, SceneObject? owner, ReadOnlySpan<string> skip)
    {
        if (element.Attribute("style") is { } style)
        {
            if (Assets.Style(style.Value, element.Name.LocalName) is { } found)
                Fill(target, found, owner, "name");
            else
                Report(style, $"no style \"{style.Value}\" for {element.Name.LocalName}{Nearest.Hint(style.Value, Assets.StyleNames)}");
        }
        foreach (var attribute in element.Attributes())
        {
            var name = attribute.Name.LocalName;
            if (name == "style" || skip.Contains(name))
                continue;
            if (!FillProperty(target, name, attribute))
                FillField(target, name, attribute, owner);
        }
        (target as IAuthoredHooks)?.AfterFill();
    }

    /// <summary>Fills a property with a setter marked for content: some values are friendlier than the fields behind them.</summary>
    bool FillProperty(object target, string name, XAttribute attribute)
    {
        if (target is not IContentShorthand shorthand)
            return false;
        try
        {
            return shorthand.Read(name, attribute.Value);
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            Report(attribute, $"{name}: {e.Message}");
            return true;
        }
    }

    void FillField(object target, string name, XAttribute attribute, SceneObject? owner)
    {
        if (AuthoredField.Find(target.GetType(), name) is not { } field)
        {
            Report(attribute, $"{target.GetType().Name} has no field \"{name}\"{FieldHint(target, name)}");
            return;
        }
        ReadValue(attribute.Value, field.Type, attribute, owner, value => field.Set(target, value));
    }

    /// <summary>Reads a text as a value of a type. References to scene objects arrive later, when all objects exist.</summary>
    void ReadValue(string text, Type type, XObject place, SceneObject? owner, Action<object?> take)
    {
        if (IsSceneReference(type))
        {
            _references.Add(() => take(Refer(text, type, place, owner)));
            return;
        }
        if (ContentValues.ItemType(type) is { } item && (IsSceneReference(item) || typeof(Asset).IsAssignableFrom(item)))
        {
            var texts = ContentValues.Split(text).ToList();
            _references.Add(() => take(ContentValues.MakeList(type, item, texts.ConvertAll(t => Refer(t, item, place, owner)))));
            return;
        }
        try
        {
            // What is written in this very file may only come further down.
            if (text.StartsWith('#') && typeof(Asset).IsAssignableFrom(type))
                _references.Add(() => take(Refer(text, type, place, owner)));
            else
                take(typeof(Asset).IsAssignableFrom(type) ? Refer(text, type, place, owner) : ContentValues.Parse(text, type));
        }
        catch (Exception e) when (e is FormatException or OverflowException or InvalidCastException or TargetInvocationException)
        {
            Report(place, $"{((place as XAttribute)?.Name ?? ((XElement)place).Name).LocalName}: {(e.InnerException ?? e).Message}");
        }
    }

    void FillFromElement(object target, AuthoredField field, XElement element, SceneObject? owner)
    {
        if (typeof(IKeyedTable).IsAssignableFrom(field.Type))
        {
            ReadTable(target, field, element, owner);
            return;
        }
        if (ContentValues.ItemType(field.Type) is not { } item)
        {
            // Where only the kind is known, an element inside says which one it is.
            if (field.Type.IsAbstract && element.Elements().FirstOrDefault() is { } made)
                element = made;
            ReadItem(field.Type, element, owner, value => field.Set(target, value), field.Get(target));
            return;
        }
        var children = element.Elements().ToList();
        var values = new object?[children.Count];
        for (var i = 0; i < children.Count; i++)
        {
            var index = i;
            ReadItem(item, children[i], owner, value => values[index] = value, null);
        }
        var list = ContentValues.MakeList(field.Type, item, values);
        field.Set(target, list);
        // References among the items arrive at the end. By then the list may have given way to another one.
        _references.Add(() =>
        {
            if (field.Get(target) != list)
                return;
            field.Set(target, ContentValues.MakeList(field.Type, item, values));
            (target as IAuthoredHooks)?.AfterFill();
        });
    }

    /// <summary>A table of pairs: each Entry has a key and a value, or the fields of one.</summary>
    void ReadTable(object target, AuthoredField field, XElement element, SceneObject? owner)
    {
        var table = (IKeyedTable)Activator.CreateInstance(field.Type, true)!;
        foreach (var attribute in element.Attributes())
            Report(attribute, $"a table is written pair by pair: <{EntryName} key=… value=…/>");
        var keys = new List<object>();
        var values = new List<object?>();
        foreach (var entry in element.Elements())
        {
            if (ReadKey(entry, table.KeyType) is not { } key)
                continue;
            if (keys.Contains(key))
            {
                Report(entry, $"there is another entry for \"{key}\"");
                continue;
            }
            if (entry.IsEmpty && entry.Attributes().Count() == 1 && NeedsValue(table.ValueType))
                Report(entry, $"the entry for \"{key}\" needs a value");
            var index = keys.Count;
            keys.Add(key);
            values.Add(null);
            ReadItem(table.ValueType, entry, owner, value => values[index] = value, null, KeyName);
        }
        if (field.HasEveryKey && table.KeyType.IsEnum)
            foreach (var key in Enum.GetValues(table.KeyType))
                if (!keys.Contains(key))
                    Report(element, $"there is no entry for \"{key}\"");
        table.Take(keys, values);
        field.Set(target, table);
        _references.Add(() => table.Take(keys, values));   // references among the values arrive at the end
    }

    object? ReadKey(XElement entry, Type type)
    {
        if (entry.Name.LocalName != EntryName)
            Report(entry, $"a table consists of {EntryName}, not of \"{entry.Name.LocalName}\"");
        else if (entry.Attribute(KeyName) is not { } key)
            Report(entry, $"an entry needs a \"{KeyName}\"");
        else
        {
            object? read = null;
            ReadValue(key.Value, type, key, null, value => read = value);
            return read;
        }
        return null;
    }

    /// <summary>Reads a record, or a plain value written as the element's text or its attribute "value".</summary>
    void ReadItem(Type type, XElement element, SceneObject? owner, Action<object?> take, object? present, string skip = "")
    {
        var named = ContentTypes.Find(element.Name.LocalName, type);
        if (IsSceneReference(type) || typeof(Asset).IsAssignableFrom(type) && named == null && !IsMadeHere(type, element, skip)
            || ContentValues.CanParse(type) && !element.HasElements)
        {
            ReadValue(element.Attribute("value")?.Value ?? element.Value.Trim(), type, element, owner, take);
            return;
        }
        var made = named ?? type;
        if (made.IsAbstract)
        {
            Report(element, $"\"{element.Name.LocalName}\" is no {type.Name}{ContentTypes.Hint(element.Name.LocalName, type)}");
            return;
        }
        var record = present != null && present.GetType() == made ? present : Activator.CreateInstance(made, true)!;
        if (record is Asset part && AddPart(part, element))
            Fill(record, element, owner, "name", skip);
        else
            Fill(record, element, owner, skip);
        take(record);
        // A record that is a value type was copied when taken; take it again once its references are there.
        if (made.IsValueType)
            _references.Add(() => take(record));
    }

    /// <summary>
    /// An asset that is written inside another one is an asset all the same. With a name others can refer to it, unless its class
    /// has a field that is called so.
    /// </summary>
    bool AddPart(Asset part, XElement element)
    {
        _parts.Add(part);
        if (element.Attribute("name") is not { } name || AuthoredField.Find(part.GetType(), "name") != null)
            return false;
        part.Name = name.Value;
        if (!Assets.AddPart($"{Path}#{name.Value}", part))
            Report(name, $"there is another part \"{name.Value}\" in this file");
        return true;
    }

    /// <summary>Whether the element holds the fields of a small asset instead of the path of one.</summary>
    static bool IsMadeHere(Type type, XElement element, string skip) => !type.IsAbstract && type.GetConstructor(Type.EmptyTypes) != null
        && (element.HasElements || element.Attribute("value") == null && element.Attributes().Any(a => a.Name.LocalName != skip));

    static bool NeedsValue(Type type) => IsSceneReference(type) || typeof(Asset).IsAssignableFrom(type);

    static bool IsSceneReference(Type type) =>
        type == typeof(SceneObject) || typeof(Component).IsAssignableFrom(type) || type == typeof(EngineObject);

    /// <summary>Puts the objects that were referred to into their fields. Call it once, when every object of the file exists.</summary>
    public void ResolveReferences()
    {
        for (var i = 0; i < _references.Count; i++)
            _references[i]();
        _references.Clear();
        foreach (var part in _parts)
            part.OnLoad();
        _parts.Clear();
    }

    object? Refer(string text, Type type, XObject place, SceneObject? owner)
    {
        if (text is "" or "none")
            return null;
        if (typeof(Asset).IsAssignableFrom(type))
        {
            if (text.StartsWith('#'))
                text = Path + text;
            if (Assets.TryLoad(text, type, out var asset))
                return asset;
            Report(place, $"no {type.Name} \"{text}\"{Nearest.Hint(text, Assets.PathsOf(type))}");
            return type == typeof(Sprite) ? SpriteLibrary.Missing : null;
        }
        var found = FindObject(text, owner) ?? (Assets.Exists(text) ? Assets.Template(text) : null);
        if (found == null)
        {
            Report(place, $"no object and no template \"{text}\"{Nearest.Hint(text, ObjectNames())}");
            return null;
        }
        if (type == typeof(SceneObject) || type == typeof(EngineObject))
            return found;
        if (found.Get(type) is { } component)
            return component;
        Report(place, $"\"{text}\" has no {type.Name}");
        return null;
    }

    /// <summary>
    /// Finds an object: "." is the owner itself, ".." its parent; then a path below it; then any object of the file by name or path.
    /// </summary>
    SceneObject? FindObject(string text, SceneObject? owner)
    {
        var from = owner;
        while (from != null && text.StartsWith(".."))
        {
            from = from.Transform.Parent?.SceneObject;
            text = text.Length > 2 && text[2] == '/' ? text[3..] : text[2..];
        }
        if (from != null && text is "." or "")
            return from;
        return from?.Find(text) ?? (Root == null ? null : FindBelow(Root, text));
    }

    static SceneObject? FindBelow(SceneObject o, string text)
    {
        if (o.Name == text)
            return o;
        if (o.Find(text) is { } found)
            return found;
        for (var i = 0; i < o.Transform.ChildCount; i++)
            if (FindBelow(o.Transform.GetChild(i).SceneObject, text) is { } below)
                return below;
        return null;
    }

    IEnumerable<string> ObjectNames() => Root == null ? [] : Root.GetAllInChildren<Transform>(true).Select(t => t.Name);

    static string FieldHint(object target, string name) => Nearest.Hint(name, AuthoredField.Of(target.GetType()).Select(f => f.Name));
}

/// <summary>A field that content writes pair by pair, as <c>&lt;Entry key="Coin" value="ui/icon-coin"/&gt;</c>.</summary>
public interface IKeyedTable
{
    Type KeyType { get; }

    Type ValueType { get; }

    /// <summary>Replaces all pairs of the table. May be called again, when references among the values have arrived.</summary>
    void Take(IReadOnlyList<object> keys, IReadOnlyList<object?> values);
}

/// <summary>Reads attributes that are no fields, but a shorter way to write several of them.</summary>
public interface IContentShorthand
{
    /// <summary>Reads such an attribute. False when the name is none of its own.</summary>
    bool Read(string name, string value);
}
