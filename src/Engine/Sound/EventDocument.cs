/*
 * Turns the XML text into event descriptions in one recursive pass from the root down, each group
 * passing its merged attributes to what it holds. Errors do not stop the pass: they collect in a
 * list shared by the methods, while fallback values let reading go on. Only at the end does the
 * list decide the outcome, so a caller gets either every event or one exception with the mistakes
 * found.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// Reads events.xml. A group hands its attributes to the events in it:
/// <code>
/// &lt;sounds&gt;
///   &lt;group bus="bus:/Sound/UI" volume="-1:1"&gt;
///     &lt;event path="event:/UI/Button" play="button"/&gt;
///   &lt;/group&gt;
/// &lt;/sounds&gt;
/// </code>
/// </summary>
sealed class EventDocument
{
    /// <summary>
    /// Groups and events are checked against this same list, so a group may carry whatever an event
    /// may.
    /// </summary>
    static readonly string[] EventAttributes = ["path", "bus", "length", "loop", "fade", "tail"];
    static readonly string[] ParameterAttributes = ["name", "default", "volume", "global"];

    readonly List<string> _mistakes = [];
    readonly List<EventDescription> _events = [];
    readonly string _file;

    EventDocument(string file) => _file = file;

    /// <exception cref="SoundFormatException">The text has mistakes.</exception>
    public static List<EventDescription> Read(string xml, string file)
    {
        var reader = new EventDocument(file);
        try
        {
            // SetLineInfo keeps the line numbers that Mistake prints; without it they would be 0.
            // The root starts with nothing to inherit, and its own name and attributes are not
            // looked at.
            reader.ReadGroup(XDocument.Parse(xml, LoadOptions.SetLineInfo).Root!, []);
        }
        catch (XmlException exception)
        {
            // Parsing ends before the first element is read, so broken XML is reported alone.
            reader._mistakes.Add($"{file}({exception.LineNumber}): {exception.Message}");
        }

        return reader._mistakes.Count == 0 ? reader._events : throw new SoundFormatException(reader._mistakes);
    }

    void ReadGroup(XElement group, Dictionary<string, string> inherited)
    {
        foreach (var element in group.Elements())
        {
            if (element.Name.LocalName is not ("group" or "event"))
            {
                Mistake(element, $"no element <{element.Name}> here; near: <{Nearest.Name(element.Name.LocalName, ["group", "event"])}>");
                continue;
            }

            // A copy for each element, so that what one sets does not reach its siblings. With
            // fade 1 on the group and 0.2 on its first event, the second event still gets 1.
            var attributes = new Dictionary<string, string>(inherited);
            foreach (var attribute in element.Attributes())
            {
                Check(element, attribute.Name.LocalName, EventAttributes, "attribute");
                attributes[attribute.Name.LocalName] = attribute.Value;
            }

            if (element.Name == "group")
                ReadGroup(element, attributes);
            else
                ReadEvent(element, attributes);
        }
    }

    void ReadEvent(XElement element, Dictionary<string, string> attributes)
    {
        string path = attributes.GetValueOrDefault("path", "");
        if (!path.StartsWith("event:/", StringComparison.Ordinal))
            Mistake(element, $"the path \"{path}\" does not begin with \"event:/\"");
        // An unknown bus ends the event here, before GetBus is asked for it; mistakes in its
        // numbers and children show up only once the bus is right. A bad path is noted, but
        // reading goes on.
        string bus = attributes.GetValueOrDefault("bus", "bus:/Sound/FX");
        if (!Check(element, bus, SoundSystem.BusPaths, "bus"))
            return;

        var parameters = new List<EventParameter>();
        var properties = new Dictionary<string, string>();
        foreach (var child in element.Elements())
        {
            switch (child.Name.LocalName)
            {
                case "parameter":
                    parameters.Add(ReadParameter(child));
                    break;
                case "property":
                    // A repeated name replaces the earlier value.
                    properties[(string?)child.Attribute("name") ?? ""] = (string?)child.Attribute("value") ?? "";
                    break;
                default:
                    // Cannot succeed here, as both known names have their own case; it is called
                    // to record the mistake with the nearest name.
                    Check(child, child.Name.LocalName, ["parameter", "property"], "element");
                    break;
            }
        }

        _events.Add(new EventDescription(path, SoundSystem.GetBus(bus))
        {
            Seconds = Number(element, attributes.GetValueOrDefault("length", "0")),
            Loops = attributes.GetValueOrDefault("loop") == "true",
            Fade = Number(element, attributes.GetValueOrDefault("fade", "0.05")),
            Tail = Number(element, attributes.GetValueOrDefault("tail", "0.05")),
            Parameters = parameters,
            Properties = properties,
        });
    }

    EventParameter ReadParameter(XElement element)
    {
        foreach (var attribute in element.Attributes())
            Check(element, attribute.Name.LocalName, ParameterAttributes, "attribute");
        string name = (string?)element.Attribute("name") ?? "";
        // Decibels at value 0 and at value 1: "-6:0" gives -6 and 0. A lone "-3" is both first and
        // last part, so the volume is -3 throughout.
        string[] volume = ((string?)element.Attribute("volume") ?? "0:0").Split(':');
        return new EventParameter(name, SoundSystem.GetParameterId(name), Number(element, (string?)element.Attribute("default") ?? "0"))
        {
            Volume = (Number(element, volume[0]), Number(element, volume[^1])),
            IsGlobal = (string?)element.Attribute("global") == "true",
        };
    }

    float Number(XElement element, string text)
    {
        // The invariant culture reads "0.05" alike on every machine. Text that fails leaves 0,
        // which never gets out, since the mistake makes Read throw.
        if (!float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float value))
            Mistake(element, $"\"{text}\" is no number");
        return value;
    }

    /// <summary>
    /// Compares exactly, case included.
    /// </summary>
    bool Check(XElement element, string name, IEnumerable<string> known, string what)
    {
        foreach (string one in known)
        {
            if (one == name)
                return true;
        }

        Mistake(element, $"no {what} \"{name}\"; near: \"{Nearest.Name(name, known)}\"");
        return false;
    }

    /// <summary>
    /// Takes the interface because XElement shows its line number only through it.
    /// </summary>
    void Mistake(IXmlLineInfo place, string text) => _mistakes.Add($"{_file}({place.LineNumber}): {text}");
}
