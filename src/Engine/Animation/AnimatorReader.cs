using System.Globalization;
using System.Linq;
using System.Xml.Linq;

namespace Engine;

/// <summary>Reads animators from content. docs/animators.md shows the format.</summary>
static class AnimatorReader
{
    static readonly string[] _stateAttributes = ["name", "figure", "loop", "speed", "speedBy", "length", "tag"];

    public static AnimatorController Read(XElement root, ContentReader reader)
    {
        var controller = new AnimatorController();
        var line = Inheritance.LineOf(root);
        var parts = Inheritance.PartsOf(line);
        foreach (var e in parts)
        {
            if (!Enum.TryParse<ParameterType>(e.Name.LocalName, out var type))
                continue;
            controller.Parameters.Add(new(Text(e, "name"), type, Number(e, "value", reader)));
        }
        AnimatorLayerData? first = null;
        foreach (var e in parts)
        {
            switch (e.Name.LocalName)
            {
                case "Layer":
                    var layer = new AnimatorLayerData(Text(e, "name"));
                    controller.Layers.Add(layer);
                    var states = Inheritance.PartsOf(line.Elements("Layer").Where(l => Text(l, "name") == layer.Name));
                    foreach (var inner in states)
                        ReadState(controller, layer, inner, reader);
                    CheckTargets(states, layer, reader);
                    break;
                case "State" or "Any":
                    if (first == null)
                    {
                        first = new AnimatorLayerData("Base");
                        controller.Layers.Insert(0, first);
                    }
                    ReadState(controller, first, e, reader);
                    break;
                case var name when !Enum.TryParse<ParameterType>(name, out _):
                    var known = Nearest.Hint(name, ["State", "Any", "Layer", .. Enum.GetNames<ParameterType>()]);
                    reader.Report(e, $"an animator has no \"{name}\"{known}");
                    break;
            }
        }
        if (first != null)
            CheckTargets(parts.Where(p => p.Name.LocalName != "Layer"), first, reader);
        if (controller.Layers.Count == 0)
            reader.Report(root, "an animator needs a State");
        return controller;
    }

    static void ReadState(AnimatorController controller, AnimatorLayerData layer, XElement e, ContentReader reader)
    {
        if (e.Name.LocalName == "Any")
        {
            foreach (var go in e.Elements())
                layer.FromAny.Add(ReadTransition(controller, go, reader));
            return;
        }
        foreach (var a in e.Attributes())
            if (!_stateAttributes.Contains(a.Name.LocalName))
                reader.Report(a, $"a state has no \"{a.Name.LocalName}\"{Nearest.Hint(a.Name.LocalName, _stateAttributes)}");
        var state = new AnimatorState(Text(e, "name"))
        {
            Figure = Text(e, "figure"),
            Loops = Text(e, "loop") == "true",
            Speed = Number(e, "speed", reader, 1),
            SpeedParameter = Text(e, "speedBy"),
            Length = Number(e, "length", reader),
            Tag = Text(e, "tag"),
        };
        if (state.SpeedParameter != "")
            ParameterOf(controller, state.SpeedParameter, e.Attribute("speedBy")!, reader);
        layer.States.Add(state);
        foreach (var child in e.Elements())
        {
            switch (child.Name.LocalName)
            {
                case "Go":
                    state.Transitions.Add(ReadTransition(controller, child, reader));
                    break;
                case "Change":
                    if (ReadTrack(child, reader) is { } track)
                        state.Tracks.Add(track);
                    break;
                case var name when ContentTypes.Find(name, typeof(StateBehaviour)) is { } type:
                    var behaviour = (StateBehaviour)Activator.CreateInstance(type, true)!;
                    reader.Fill(behaviour, child);
                    state.Behaviours.Add(behaviour);
                    break;
                case var name:
                    var known = Nearest.Hint(name, ["Go", "Change", .. ContentTypes.Names(typeof(StateBehaviour))]);
                    reader.Report(child, $"a state has no \"{name}\"{known}");
                    break;
            }
        }
    }

    static void CheckTargets(IEnumerable<XElement> states, AnimatorLayerData layer, ContentReader reader)
    {
        foreach (var go in states.Elements("Go"))
        {
            var name = Text(go, "to");
            if (layer.Find(Animator.Hash(name)) == null)
                reader.Report(go, $"no state \"{name}\"{Nearest.Hint(name, layer.States.Select(s => s.Name))}");
        }
    }

    static AnimatorTransition ReadTransition(AnimatorController controller, XElement e, ContentReader reader)
    {
        var transition = new AnimatorTransition
        {
            Target = Animator.Hash(Text(e, "to")),
            Mix = Number(e, "mix", reader),
            At = e.Attribute("at") == null ? null : Number(e, "at", reader),
        };
        if (e.Attribute("when") is { } when)
            foreach (var condition in when.Value.Split(" and "))
                transition.Conditions.Add(ReadCondition(controller, condition.Trim(), when, reader));
        else if (transition.At == null)
            reader.Report(e, "a transition needs \"when\" or \"at\"");
        return transition;
    }

    /// <summary>Reads a condition such as "Show", "not IsSitting", "Velocity above 0.1" or "State is 3".</summary>
    static AnimatorCondition ReadCondition(AnimatorController controller, string text, XAttribute place, ContentReader reader)
    {
        if (text.StartsWith("not "))
            return new(ParameterOf(controller, text[4..], place, reader), ConditionKind.Is, 0);
        var words = text.Split(' ');
        if (words.Length < 3 || !Enum.TryParse<ConditionKind>(words[^2], true, out var kind)
            || !float.TryParse(words[^1], CultureInfo.InvariantCulture, out var value))
            return new(ParameterOf(controller, text, place, reader), ConditionKind.Not, 0);
        return new(ParameterOf(controller, string.Join(' ', words[..^2]), place, reader), kind, value);
    }

    static int ParameterOf(AnimatorController controller, string name, XAttribute place, ContentReader reader)
    {
        var index = controller.IndexOf(Animator.Hash(name));
        if (index < 0)
            reader.Report(place, $"no parameter \"{name}\"{Nearest.Hint(name, controller.Parameters.Select(p => p.Name))}");
        return index;
    }

    static FieldTrack? ReadTrack(XElement e, ContentReader reader)
    {
        try
        {
            return FieldTrack.Parse(Text(e, "object"), Text(e, "field"), Text(e, "keys"));
        }
        catch (FormatException problem)
        {
            reader.Report(e, problem.Message);
            return null;
        }
    }

    static string Text(XElement e, string name) => e.Attribute(name)?.Value ?? "";

    static float Number(XElement e, string name, ContentReader reader, float missing = 0)
    {
        if (e.Attribute(name) is not { } a)
            return missing;
        if (bool.TryParse(a.Value, out var flag))
            return flag ? 1 : 0;
        if (float.TryParse(a.Value, CultureInfo.InvariantCulture, out var number))
            return number;
        reader.Report(a, $"{name}: \"{a.Value}\" is no number");
        return missing;
    }
}
