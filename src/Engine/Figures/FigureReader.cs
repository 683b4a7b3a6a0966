/*
 * Turns a figure's XML into FigureData in two stages. Read takes in the script at once, backed by
 * that of the figure named in "like", but leaves the drawing to a callback that FigureData runs
 * when its shape is first needed. The callback makes a new reader, whose Build fills one
 * FigureShape in a fixed order: bones, limbs and slots, then pictures, skins, animations and the
 * rest pose, because later steps look up numbers that earlier ones hand out. Mistakes in content
 * go to Report, and the build goes on.
 */
using System.IO;
using System.Linq;
using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>Puts a figure together from its file, the files that it builds on, and its drawing.</summary>
sealed class FigureReader
{
    /// <summary>
    /// The picture name under which a place for things holds whatever is put there. Animations can
    /// show it by this word.
    /// </summary>
    const string ItemName = "item";

    readonly FigureShape _figure = new();
    readonly FigureArt _art;
    readonly FigureScript _script;
    /// <summary>
    /// The "art" attribute of the figure, to which reports about the drawing as a whole are
    /// attached.
    /// </summary>
    readonly XObject _place;
    /// <summary>
    /// Names of the limbs in drawing order. The index is the limb's number in slots, orders and
    /// Apart, so entries may only be appended.
    /// </summary>
    readonly List<string> _limbs = [];
    /// <summary>
    /// The slots with the same numbering as the shape's Slots. Place is the script's element for a
    /// place for things, and null for a part of the drawing.
    /// </summary>
    readonly List<(FigureSlot Slot, XElement? Place)> _slots = [];

    FigureReader(FigureArt art, FigureScript script, XObject place) => (_art, _script, _place) = (art, script, place);

    public static FigureData Read(XElement root, ContentReader reader)
    {
        // Only the parent's script is needed, so its drawing stays unread. An unknown parent is
        // reported and the figure is read without one.
        FigureScript? parent = null;
        if (root.Attribute("like") is { } like)
        {
            parent = Assets.Find<FigureData>(like.Value)?.Script;
            if (parent == null)
                reader.Report(like, $"no figure \"{like.Value}\"{Nearest.Hint(like.Value, Assets.PathsIn("skeletons"))}");
        }
        var script = new FigureScript(parent);
        script.Read(root);
        // FigureData calls this again after LetGo, so Build must leave the root and the script as
        // they are. Each run has a reader and a shape of its own.
        return new(script, () => Build(root, script));
    }

    static FigureShape Build(XElement root, FigureScript script)
    {
        // Without a usable drawing the figure is an empty shape with no bones or slots, rather
        // than null, so callers need no special case.
        if (root.Attribute("art") is not { } art || ReadArt(art, script) is not { } drawing)
            return new();
        return new FigureReader(drawing, script, art).Build();
    }

    static FigureArt? ReadArt(XAttribute place, FigureScript script)
    {
        var path = place.Value;
        if (!SpriteLibrary.Exists(path))
        {
            script.Report(place, $"no drawing \"{path}\"{Nearest.Hint(path, SpriteLibrary.PathsIn())}");
            return null;
        }
        // FormatException belongs here because the FigureArt constructor parses the numbers of the
        // view box, pivots and the like. A drawing that cannot be read thus ends in a report.
        try
        {
            var svg = XDocument.Parse(File.ReadAllText(DataFolders.ContentFile($"art/{path}.svg"))).Root!;
            // FigureArt reads the view box without asking whether it is there, so this check has
            // to come first.
            if (svg.Attribute("viewBox") != null)
                return new(path, svg);
            script.Report(place, $"the drawing \"{path}\" has no viewBox");
            return null;
        }
        catch (Exception e) when (e is IOException or XmlException or UnauthorizedAccessException or FormatException)
        {
            script.Report(place, $"no drawing \"{path}\": {e.Message}");
            return null;
        }
    }

    FigureShape Build()
    {
        CheckParts();
        _figure.Canvas = _art.Canvas;
        _figure.Origin = _art.Origin;
        _figure.PixelsPerUnit = _art.PixelsPerUnit;
        // PlaceSlots appends a bone for each place to this copy. The drawing's bones keep their
        // numbers, which the parts already hold.
        _figure.Bones = [.. _art.Bones];
        PlaceSlots();
        _figure.Slots = [.. _slots.Select(s => s.Slot)];
        // Counts the slots of all earlier limbs, which works because slots are listed limb by
        // limb. Limbs with 2, 1 and 3 slots give 0, 2, 3, 6; the last entry closes the last limb.
        _figure.LimbStarts = [.. Enumerable.Range(0, _limbs.Count + 1).Select(limb => _slots.Count(s => s.Slot.Limb < limb))];
        for (var i = 0; i < _slots.Count; i++)
            AddPictures(i);
        // Skins and animations come after the default pictures: animations check the names they
        // show against the default skin.
        foreach (var skin in _script.Skins)
            AddSkin(skin);
        foreach (var animation in _script.Animations)
            _figure.Animations.Add(Compile(animation));
        SetRestPose();
        return _figure;
    }

    /// <summary>Reports names that look misspelt: they leave a part behind while the rest of the figure moves.</summary>
    void CheckParts()
    {
        // With no animations nothing is expected to move, so unmoved names say nothing about
        // spelling.
        if (_script.Animations.Count == 0)
            return;
        var posed = _script.Poses.Values.SelectMany(static pose => pose.Keys);
        var animated = _script.Animations.SelectMany(static a => a.Keys.Keys);
        var moved = posed.Concat(animated).ToHashSet();
        // A name is reported only when a similar one exists. If a part hangs on "arm-lft" and the
        // drawing has "arm-left", the hint gives the typing slip away; a bone left still on
        // purpose passes quietly.
        foreach (var name in _art.Undrawn.Where(name => !moved.Contains(name)))
            if (Nearest.Hint(name, PartNames) is { Length: > 0 } hint)
                _script.Report(_place, $"something in {_art.Path} hangs on \"{name}\", which is neither drawn nor moved{hint}");
        // The same slip seen from the other side: a part that nobody moves, while something
        // undrawn has nearly its name.
        foreach (var name in PartNames.Where(name => !moved.Contains(name) && !_art.Undrawn.Contains(name)))
            if (Nearest.Hint(name, _art.Undrawn) is { Length: > 0 } hint)
                _script.Report(_place, $"nobody moves \"{name}\" in {_art.Path}{hint}");
    }

    /// <summary>Lists the parts of the drawing in its order, with the places for things in front of their limbs or behind them.</summary>
    void PlaceSlots()
    {
        foreach (var limb in _art.Limbs)
        {
            // Each place becomes a limb of its own beside its part's limb: before it by default,
            // and after it, so drawn over it, with over="true".
            var places = _script.Places.Where(p => PartOf(p)?.Limb == limb).ToList();
            foreach (var p in places)
                if ((string?)p.Attribute("over") != "true")
                    AddPlace(p);
            _limbs.Add(limb);
            foreach (var part in _art.Parts.Where(p => p.Limb == limb))
                _slots.Add((new(part.Name, part.Bone, _limbs.Count - 1, part.IsHidden ? null : part.Name), null));
            foreach (var p in places)
                if ((string?)p.Attribute("over") == "true")
                    AddPlace(p);
        }
        // Places whose part is missing were passed over above. Names that the script lists as
        // optional may be missing without a report.
        foreach (var place in _script.Places.Where(p => PartOf(p) == null))
        {
            var part = (string?)place.Attribute("part") ?? "";
            if (!_script.Optional.Contains(part))
                _script.Report(place, $"no part \"{part}\"{Nearest.Hint(part, PartNames)}");
        }
    }

    FigureArt.Part? PartOf(XElement place) => _art.Parts.Find(p => p.Name == (string?)place.Attribute("part"));

    /// <summary>Adds a place for things. It turns about its own point, so that poses can tilt what lies in a hand.</summary>
    void AddPlace(XElement place)
    {
        var name = (string?)place.Attribute("name") ?? "";
        var hand = PartOf(place)!.Bone;
        // The offset counts only when it has exactly two numbers; otherwise the place sits on the
        // hand's pivot.
        var at = place.Attribute("at") is { } a && FigureArt.Numbers(a.Value) is [var x, var y] ? new Vector2(x, y) : default;
        // The new bone goes to the end, so its parent comes before it as FigureBone demands. A
        // hand with its pivot at 40 60 and at="5 -10" gives a pivot at 45 50.
        _figure.Bones = [.. _figure.Bones, new(name, hand, _figure.Bones[hand].Pivot + at)];
        _limbs.Add(name);
        _slots.Add((new(name, _figure.Bones.Length - 1, _limbs.Count - 1, null, (string?)place.Attribute("upright") == "true"), place));
    }

    void AddPictures(int slot)
    {
        var (s, place) = _slots[slot];
        if (place != null)
        {
            AddPlacePictures(slot, place);
            return;
        }
        // The limb is compared too, since parts in different limbs may bear the same name.
        var part = _art.Parts.Find(p => p.Name == s.Name && _limbs[s.Limb] == p.Limb)!;
        _figure.DefaultSkin.Set(slot, s.Name, Picture(_art.Path, s.Name, part.HasInk, _art.Canvas, default));
        AddFaces(_figure.DefaultSkin, slot, part, null);
    }

    /// <summary>Adds the faces that the part can show, from the kit that its drawing names.</summary>
    void AddFaces(FigureSkin skin, int slot, FigureArt.Part part, Dictionary<string, string>? colors)
    {
        if (part.Kit is not { } kit || FindDrawing(kit.Drawing, _place) is not { } faces)
            return;
        var colored = kit.Recolor(faces, colors);
        // A part "head" takes the group "head-smile" as its picture "smile". The difference of the
        // two origins moves the face from its spot in the kit to the part's spot in the figure.
        foreach (var (name, origin) in faces.Groups)
            if (name.StartsWith(part.Name + "-"))
                skin.Set(slot, name[(part.Name.Length + 1)..], Picture(colored, name, false, CanvasOf(faces), part.Origin - origin));
    }

    void AddPlacePictures(int slot, XElement place)
    {
        var anchor = _figure.Bones[_figure.Slots[slot].Bone].Pivot;
        // An empty picture that already has the anchor and scale of the place. A sample is made
        // from it by putting in a sprite.
        _figure.DefaultSkin.Set(slot, ItemName, new(null, null, default) { Anchor = anchor, PixelsPerUnit = _art.PixelsPerUnit });
        if ((string?)place.Attribute("sample") is { } sample)
            _figure.Samples.Set(slot, ItemName, _figure.DefaultSkin.Get(slot, ItemName)!.With(SpriteLibrary.Find(sample)));
        if (place.Attribute("art") is not { } art || FindDrawing(art.Value, art) is not { } things)
            return;
        // Shifting by the anchor less the group's origin lays the zero point of each thing on the
        // pivot of the place.
        foreach (var (name, origin) in things.Groups)
            _figure.DefaultSkin.Set(slot, name, Picture(art.Value, name, true, CanvasOf(things), anchor - origin) with { Anchor = anchor });
    }

    /// <summary>Makes a picture of a group of a drawing, which is rasterised in the full size of that drawing.</summary>
    static FigureAttachment Picture(string path, string group, bool hasInk, Rect canvas, Vector2 moved)
    {
        // The drawing counts y downwards, so the area starts at the lower edge and has a negative
        // height. A canvas 0 0 200 300 moved by 10 -20 becomes 10 280 200 -300.
        var area = new Rect(canvas.X + moved.X, canvas.YMax + moved.Y, canvas.Width, -canvas.Height);
        return new(hasInk ? SpriteLibrary.Find($"{path}#{group}:ink") : null, SpriteLibrary.Find($"{path}#{group}:fill"), area);
    }

    SvgDrawing? FindDrawing(string path, XObject place)
    {
        if (SpriteLibrary.FindDrawing(path, out var problem) is { } drawing)
            return drawing;
        _script.Report(place, problem);
        return null;
    }

    static Rect CanvasOf(SvgDrawing drawing) => new(drawing.ViewBox.X, drawing.ViewBox.Y, drawing.ViewBox.Z, drawing.ViewBox.W);

    void AddSkin(XElement e)
    {
        // Keys ignore case, so "#FFCC00" and "#ffcc00" are the same old colour and the later entry
        // wins.
        var colors = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        AddColors(colors, e, []);
        var brackets = colors.Count == 0 ? "" : FigureArt.Brackets(colors.Select(c => (c.Key, c.Value)));
        var art = e.Attribute("art") is { } drawing ? drawing.Value + brackets : null;
        // The picture that stands for the skin falls back to its drawing, and to an empty path
        // when it has neither. The colours are appended to both.
        var picture = e.Attribute("picture") is { } shown ? shown.Value + brackets : art;
        _figure.Skins.Add(new((string?)e.Attribute("name") ?? "", picture ?? "", skin =>
        {
            if (colors.Count > 0)
                Paint(skin, e, colors, brackets);
            // Groups of the worn drawing are matched to slots by name, and those without a slot
            // are left out. They are set after the recoloured parts.
            if (art != null && FindDrawing(art, e.Attribute("art")!) is { } worn)
                foreach (var (name, _) in worn.Groups)
                    if (_figure.FindSlot(name) is var slot and >= 0)
                        skin.Set(slot, name, Picture(art, name, true, CanvasOf(worn), default));
        }));
    }

    /// <summary>Adds the figure's own parts in other colours: those that the skin names, or all when it brings no drawing along.</summary>
    void Paint(FigureSkin skin, XElement e, Dictionary<string, string> colors, string brackets)
    {
        var parts = ((string?)e.Attribute("parts"))?.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // No list of parts means all of them, but with a drawing of its own the skin repaints only
        // what it names.
        if (e.Attribute("art") != null)
            parts ??= [];
        foreach (var name in parts ?? [])
            if (_figure.FindSlot(name) < 0)
                _script.Report(e, $"no part \"{name}\"{Nearest.Hint(name, PartNames)}");
        for (var i = 0; i < _slots.Count; i++)
        {
            if (_slots[i].Place != null || _art.Parts.Find(p => p.Name == _slots[i].Slot.Name) is not { } part)
                continue;
            if (parts != null && !parts.Contains(part.Name))
                continue;
            skin.Set(i, part.Name, Picture(_art.Path + brackets, part.Name, part.HasInk, _art.Canvas, default));
            // The faces get the same colours, so that a recoloured head does not change back when
            // it shows another face.
            AddFaces(skin, i, part, colors);
        }
    }

    /// <summary>
    /// Reads colours: "#OLD #NEW", or the name of a skin whose colours join in. Of two for one colour, the later one wins.
    /// </summary>
    void AddColors(Dictionary<string, string> colors, XElement skin, List<XElement> users)
    {
        // The list holds the skins now being read, so two skins that name each other end here
        // instead of recursing forever.
        if (skin.Attribute("colors") is not { } attribute || users.Contains(skin))
            return;
        users.Add(skin);
        foreach (var text in attribute.Value.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            // Both colours need a "#" and exactly six characters after it, and are kept without
            // the "#", as in "#FFCC00 #AA8800". "#FC0 #A80" does not match.
            if (text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [['#', .. { Length: 6 } old], ['#', .. { Length: 6 } other]])
                colors[old] = other;
            else if (_script.Skins.Find(s => (string?)s.Attribute("name") == text) is { } named)
                AddColors(colors, named, users);
            else
            {
                var hint = Nearest.Hint(text, _script.Skins.Select(s => (string?)s.Attribute("name") ?? ""));
                _script.Report(attribute, $"\"{text}\" is neither a skin nor \"#OLD #NEW\"{hint}");
            }
        }
        // Taken off again, so that the same skin may join in once more by another way and its
        // colours count at that point.
        users.Remove(skin);
    }

    FigureAnimation Compile(FigureScript.Animation source)
    {
        var animation = new FigureAnimation(source.Name, source.Length, source.Loops);
        foreach (var (part, keys) in source.Keys)
        {
            // These three keys speak of limbs, not of a part, and are read below.
            if (part is "front" or "back" or "apart")
                continue;
            // A place for things has both: what it shows, and how that is turned.
            var shown = keys.FindAll(k => IsWord(k.Value));
            var turned = keys.FindAll(k => !IsWord(k.Value));
            if (shown.Count > 0)
                AddSlotTrack(animation, part, shown);
            if (turned.Count > 0 && FindBone(part, turned[0]) is var bone and >= 0)
            {
                BoneTrack.Key[] poses = [.. turned.Select(k => new BoneTrack.Key(k.Time, ParsePose(k), k.Ease))];
                animation.Bones.Add(new(bone, poses, source.Length, source.Loops));
            }
        }
        // Each time at which either side changes gets a whole order, because the list for one side
        // must be combined with what still holds for the other.
        var times = source.Keys.Where(k => k.Key is "front" or "back").SelectMany(k => k.Value).Select(k => k.Time).Distinct().Order();
        foreach (var time in times)
            animation.Orders.Add((time, OrderAt(source, time)));
        if (source.Keys.TryGetValue("apart", out var apart))
        {
            // Only the first key counts: which limbs are kept apart holds for the whole animation.
            // Unknown limbs drop out.
            var names = apart[0].Value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            animation.Apart = [.. names.Select(name => FindLimb(name, apart[0])).Where(limb => limb >= 0)];
        }
        return animation;
    }

    void AddSlotTrack(FigureAnimation animation, string part, List<FigureScript.Key> keys)
    {
        var slot = _figure.FindSlot(part);
        if (slot < 0)
        {
            ReportPart(part, keys[0]);
            return;
        }
        animation.Slots.Add(new(slot, [.. keys.Select(k => (k.Time, ShownBy(slot, k)))]));
    }

    string? ShownBy(int slot, FigureScript.Key key)
    {
        // "off" shows nothing, "on" shows the picture named like the slot itself, and any other
        // word is a picture's name. An unknown name is reported but still passed on.
        var name = key.Value switch { "off" => null, "on" => _figure.Slots[slot].Name, var n => n };
        if (name == null || _figure.DefaultSkin.Get(slot, name) != null)
            return name;
        var hint = Nearest.Hint(name, _figure.DefaultSkin.NamesOf(slot));
        _script.Report(key.Place, $"{_figure.Slots[slot].Name} cannot show \"{name}\"{hint}");
        return name;
    }

    int[] OrderAt(FigureScript.Animation source, float time)
    {
        var order = Enumerable.Range(0, _limbs.Count).ToList();
        // The front comes second, so a limb named on both sides ends up in front.
        foreach (var side in (string[])["back", "front"])
        {
            // Takes the last listed key that is not later than the time, which relies on keys in
            // order of time. Before a side's first key the side changes nothing.
            if (!source.Keys.TryGetValue(side, out var keys) || keys.FindLast(k => k.Time <= time) is not { Value: { } limbs } key)
                continue;
            foreach (var name in limbs.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                var limb = FindLimb(name, key);
                if (limb < 0)
                    continue;
                order.Remove(limb);
                // Each limb goes to the very end of its side, so the last one named lies
                // outermost. From 0 1 2 3, back limbs 2 and 3 give 3 2 0 1; front limb 0 then
                // gives 3 2 1 0.
                order.Insert(side == "back" ? 0 : order.Count, limb);
            }
        }
        return [.. order];
    }

    int FindLimb(string name, FigureScript.Key key)
    {
        var limb = _limbs.IndexOf(name);
        if (limb < 0 && !_script.Optional.Contains(name))
            _script.Report(key.Place, $"no limb \"{name}\"{Nearest.Hint(name, _limbs)}");
        return limb;
    }

    void SetRestPose()
    {
        // Sized only now, when the bones of the places are there too, so that each bone has a
        // pose.
        _figure.RestPose = new BonePose[_figure.Bones.Length];
        Array.Fill(_figure.RestPose, BonePose.Rest);
        if (!_script.Poses.TryGetValue("rest", out var rest))
            return;
        foreach (var (part, key) in rest)
        {
            // The value decides what is meant: numbers pose the bone of that name, and a word sets
            // the picture that its slot shows at first.
            if (!IsWord(key.Value) && FindBone(part, key) is var bone and >= 0)
                _figure.RestPose[bone] = ParsePose(key);
            else if (IsWord(key.Value) && _figure.FindSlot(part) is var slot and >= 0)
                _figure.Slots[slot] = _figure.Slots[slot] with { Shows = ShownBy(slot, key) };
        }
    }

    int FindBone(string part, FigureScript.Key key)
    {
        var bone = _figure.FindBone(part);
        if (bone < 0)
            ReportPart(part, key);
        return bone;
    }

    void ReportPart(string part, FigureScript.Key key)
    {
        if (!_script.Optional.Contains(part))
            _script.Report(key.Place, $"no part \"{part}\" in {_art.Path}{Nearest.Hint(part, PartNames)}");
    }

    /// <summary>
    /// The names offered as hints: those of drawn parts and of bones, including bones without a
    /// picture.
    /// </summary>
    IEnumerable<string> PartNames => _art.Parts.Select(p => p.Name).Concat(_art.Bones.Select(b => b.Name)).Distinct();

    /// <summary>
    /// Tells pictures from poses by the first character: "-5 2" and ".5" are poses, while "smile"
    /// and an empty value are words.
    /// </summary>
    static bool IsWord(string value) => value.Length == 0 || !(char.IsDigit(value[0]) || value[0] is '-' or '.');

    BonePose ParsePose(FigureScript.Key key)
    {
        try
        {
            // The count of numbers decides: "90" only turns, "4 -2" only shifts, three do both,
            // and five also scale. Other counts fall through to the report, as does text that is
            // no number.
            switch (FigureArt.Numbers(key.Value))
            {
                case [var angle]: return new(new(angle, 0, 0), Vector2.One);
                case [var x, var y]: return new(new(0, x, y), Vector2.One);
                case [var angle, var x, var y]: return new(new(angle, x, y), Vector2.One);
                case [var angle, var x, var y, var sx, var sy]: return new(new(angle, x, y), new(sx, sy));
            }
        }
        catch (FormatException)
        {
        }
        _script.Report(key.Place, $"\"{key.Value}\" is no pose; write ANGLE, X Y, ANGLE X Y or ANGLE X Y WIDTH HEIGHT");
        return BonePose.Rest;
    }
}
