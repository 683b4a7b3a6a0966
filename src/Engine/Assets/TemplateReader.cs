using System.Xml.Linq;

namespace Engine;

/// <summary>
/// Builds templates. <c>Object</c> is a thing of the world, <c>Rect</c> one of the interface, <c>Use</c> a copy of another
/// template, with values for its <see cref="TemplateParameters"/>; inside a copy, <c>In</c> reaches one of its objects.
/// Every other element is a component of its object.
/// </summary>
static class TemplateReader
{
    static readonly string[] _objectAttributes = ["name", "active", "layer", "tag", "template", "path"];

    public static bool IsTemplate(XElement root) => root.Name.LocalName is "Object" or "Rect" or "Use";

    public static SceneObject Read(XElement element, ContentReader reader)
    {
        var root = ReadObject(element, reader, null) ?? new SceneObject(reader.Path, false, inScene: false);
        reader.Root = root;
        if (element.Attribute("name") == null)
            root.Name = reader.Path[(reader.Path.LastIndexOf('/') + 1)..];
        reader.ResolveReferences();
        return root;
    }

    static SceneObject? ReadObject(XElement element, ContentReader reader, SceneObject? parent)
    {
        SceneObject? o;
        string[] parameters = [];
        if (element.Name.LocalName == "Use")
        {
            var path = element.Attribute("template")?.Value ?? "";
            o = Assets.CopyTemplate(path, element, out parameters);
            if (o == null)
            {
                reader.Report(element, $"no template \"{path}\"{Nearest.Hint(path, Assets.PathsOf(typeof(SceneObject)))}");
                return null;
            }
        }
        else
            o = new SceneObject("Object", element.Name.LocalName == "Rect", inScene: false);
        if (parent != null)
            o.Transform.Attach(parent.Transform, false);
        FillObject(o, element, reader, parameters);
        return o;
    }

    static void FillObject(SceneObject o, XElement element, ContentReader reader, params string[] parameters)
    {
        if (element.Attribute("name") is { } name)
            o.Name = name.Value;
        if (element.Attribute("tag") is { } tag)
            o.Tag = tag.Value;
        if (element.Attribute("layer") is { } layer)
            o.Layer = Layers.Named(layer.Value);
        if (element.Attribute("active") is { } active)
        {
            if (bool.TryParse(active.Value, out var on))
                o.SetActive(on);
            else
                reader.Report(active, $"active is true or false, not \"{active.Value}\"");
        }
        reader.FillAttributes(o.Transform, element, o, parameters.Length == 0 ? _objectAttributes : [.. _objectAttributes, .. parameters]);
        foreach (var child in element.Elements())
        {
            switch (child.Name.LocalName)
            {
                case "Object" or "Rect" or "Use":
                    ReadObject(child, reader, o);
                    break;
                case "In":
                    var path = child.Attribute("path")?.Value ?? "";
                    if (o.Find(path) is { } inner)
                        FillObject(inner, child, reader);
                    else
                        reader.Report(child, $"\"{o.Name}\" has no object \"{path}\" inside");
                    break;
                default:
                    ReadComponent(o, child, reader);
                    break;
            }
        }
    }

    static void ReadComponent(SceneObject o, XElement element, ContentReader reader)
    {
        var name = element.Name.LocalName;
        if (ContentTypes.Find(name, typeof(Component)) is not { } type)
        {
            reader.Report(element, $"no component \"{name}\"{ContentTypes.Hint(name, typeof(Component))}");
            return;
        }
        // In a copy of a template the element changes the component that is there; "add" asks for another one.
        var adds = element.Attribute("add")?.Value == "true";
        var component = !adds && element.Parent?.Name.LocalName is "Use" or "In" ? o.Get(type) : reader.TakeNeeded(o, type);
        if (component == null)
        {
            var before = o.Components.Count;
            component = o.CreateWithNeeds(type);
            for (var i = before; i < o.Components.Count - 1; i++)
                reader.AddNeeded(o.Components[i]);
        }
        reader.Fill(component, element, o, "add");
    }
}
