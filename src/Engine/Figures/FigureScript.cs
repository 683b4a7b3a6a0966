using System.Globalization;
using System.Linq;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// What a figure's file says, before it is known which parts the drawing has. Figures take each other's scripts over
/// and add to them.
/// </summary>
sealed class FigureScript
{
    public readonly record struct Key(float Time, string Value, Ease Ease, XObject Place);

    public sealed class Animation(string name)
    {
        public string Name { get; } = name;
        public float Length { get; set; }
        public bool Loops { get; set; }

        /// <summary>The keys of each part, by its name.</summary>
        public Dictionary<string, List<Key>> Keys { get; } = [];
    }

    static readonly string[] _ownWords = ["name", "at", "like", "ease"];

    readonly HashSet<XObject> _reported;

    public FigureScript(FigureScript? parent)
    {
        _reported = parent?._reported ?? [];
        if (parent == null)
            return;
        foreach (var (name, pose) in parent.Poses)
            Poses[name] = pose;
        foreach (var animation in parent.Animations)
            Animations.Add(animation);
        Places.AddRange(parent.Places);
        Skins.AddRange(parent.Skins);
        Optional.UnionWith(parent.Optional);
    }

    public Dictionary<string, Dictionary<string, Key>> Poses { get; } = [];

    public List<Animation> Animations { get; } = [];

    public List<XElement> Places { get; } = [];

    public List<XElement> Skins { get; } = [];

    /// <summary>Names of parts that some figures lack.</summary>
    public HashSet<string> Optional { get; } = [];

    public void Read(XElement root)
    {
        foreach (var part in ((string?)root.Attribute("optional") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            Optional.Add(part);
        foreach (var e in root.Elements())
        {
            switch (e.Name.LocalName)
            {
                case "Pose":
                    Poses[(string?)e.Attribute("name") ?? ""] = ReadPose(e, 0);
                    break;
                case "Animation":
                    var animation = ReadAnimation(e);
                    Animations.RemoveAll(a => a.Name == animation.Name);
                    Animations.Add(animation);
                    break;
                case "Place":
                    Places.Add(e);
                    break;
                case "Skin":
                    Skins.Add(e);
                    break;
                case var name:
                    Report(e, $"a figure has no \"{name}\"{Nearest.Hint(name, ["Pose", "Animation", "Place", "Skin"])}");
                    break;
            }
        }
    }

    /// <summary>Reports a mistake once, however many figures share the line.</summary>
    public void Report(XObject place, string text)
    {
        if (_reported.Add(place))
            Assets.Report(ContentProblem.At(place, text));
    }

    Dictionary<string, Key> ReadPose(XElement e, float time)
    {
        var pose = new Dictionary<string, Key>();
        var ease = Ease.Unset;
        if (e.Attribute("ease") is { } named && !Enum.TryParse(named.Value, out ease))
            Report(named, $"no ease \"{named.Value}\"{Nearest.Hint(named.Value, Enum.GetNames<Ease>())}");
        foreach (var name in ((string?)e.Attribute("like") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (Poses.TryGetValue(name, out var like))
                foreach (var (part, key) in like)
                    pose[part] = key with { Time = time, Ease = ease };
            else
                Report(e.Attribute("like")!, $"no pose \"{name}\"{Nearest.Hint(name, Poses.Keys)}");
        }
        foreach (var a in e.Attributes())
            if (!_ownWords.Contains(a.Name.LocalName))
                pose[a.Name.LocalName] = new(time, a.Value, ease, a);
        return pose;
    }

    Animation ReadAnimation(XElement e)
    {
        var animation = new Animation((string?)e.Attribute("name") ?? "");
        if (animation.Name == "")
            Report(e, "an animation needs a name");
        var own = new Dictionary<string, List<Key>>();
        foreach (var pose in e.Elements())
        {
            if (pose.Name.LocalName != "Pose")
                Report(pose, $"an animation consists of Pose, not of \"{pose.Name.LocalName}\"");
            else
                foreach (var (part, key) in ReadPose(pose, Number(pose, "at")))
                {
                    if (!own.TryGetValue(part, out var keys))
                        own[part] = keys = [];
                    keys.Add(key);
                }
        }
        animation.Length = Number(e, "length");
        animation.Loops = (string?)e.Attribute("loop") == "true";
        if (e.Attribute("like") is { } like)
        {
            if (Animations.Find(a => a.Name == like.Value) is { } other)
                TakeOver(animation, other, e);
            else
                Report(like, $"no animation \"{like.Value}\"{Nearest.Hint(like.Value, Animations.Select(a => a.Name))}");
        }
        foreach (var (part, keys) in own)
            animation.Keys[part] = [.. keys.OrderBy(k => k.Time)];
        if (animation.Length <= 0)
            animation.Length = animation.Keys.Values.SelectMany(k => k).Select(k => k.Time).DefaultIfEmpty().Max();
        foreach (var key in own.Values.SelectMany(keys => keys).Where(key => key.Time > animation.Length + 1e-4f))
            Report(key.Place, $"the pose at {key.Time:0.###} comes after the end");
        return animation;
    }

    static void TakeOver(Animation animation, Animation other, XElement e)
    {
        if (animation.Length <= 0)
            animation.Length = other.Length;
        if (e.Attribute("loop") == null)
            animation.Loops = other.Loops;
        var stretch = other.Length > 0 ? animation.Length / other.Length : 1;
        foreach (var (part, keys) in other.Keys)
            animation.Keys[part] = keys.ConvertAll(k => k with { Time = k.Time * stretch });
    }

    float Number(XElement e, string name)
    {
        if (e.Attribute(name) is not { } a)
            return 0;
        if (float.TryParse(a.Value, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
            return number;
        Report(a, $"{name}: \"{a.Value}\" is no number");
        return 0;
    }
}
