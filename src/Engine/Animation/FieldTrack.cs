/*
 * Turns a text of timed values into keys and works out the value between them as a Vector4,
 * whatever the type of the property behind it. Parse builds a track, Bind finds the object and the
 * property below one root and wraps it as an AnimatedField, and Evaluate gives the number to write
 * at a moment. A track keeps no link to what it was bound to, so one track can serve several
 * roots. AnimatedField turns the Vector4 into the property's own type and back.
 */
using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>
/// One value that an animator's state changes over time: a property of a component on the animator's object
/// or on one below it.
/// </summary>
public sealed class FieldTrack
{
    /// <summary>
    /// Ease shapes the way from the key before to this one, so that of the first key has no effect.
    /// Jumps marks an on/off value, which has nothing in between.
    /// </summary>
    readonly record struct Key(float Time, Vector4 Value, Ease Ease, bool Jumps = false);

    Key[] _keys = [];

    public string Object { get; private init; } = "";

    /// <summary>The property that changes, such as "LocalScale", "Image.Color" or "LocalPosition.Y".</summary>
    public string Field { get; private init; } = "";

    public float Length => _keys.Length == 0 ? 0 : _keys[^1].Time;

    /// <param name="keys">Moments with their values: "0: 0.6; 0.2: 1.05 OutBack; 0.3: 1". The ease leads to its key.</param>
    public static FieldTrack Parse(string path, string field, string keys)
    {
        if (field == "")
            throw new FormatException("a change needs a \"field\"");
        var track = new FieldTrack { Object = path, Field = field };
        track._keys = KeyText.Split(keys).Select(k => ParseKey(k.Time, k.Value)).ToArray();
        return track;
    }

    static Key ParseKey(float time, string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).ToList();
        var ease = Ease.InOutSine;
        // A lone word is a value; only the last of several can be an ease, as in "1.05 OutBack".
        // Enum.TryParse also takes digits, so without the digit check the 2 of "1 2" would count
        // as an ease.
        if (words.Count > 1 && Enum.TryParse<Ease>(words[^1], out var named) && !char.IsDigit(words[^1][0]))
        {
            ease = named;
            words.RemoveAt(words.Count - 1);
        }
        var value = string.Join(' ', words);
        if (value.StartsWith('#') && Color.TryParse(value, out var color))
            return new(time, color.ToVector(), ease);
        if (bool.TryParse(value, out var flag))
            return new(time, new(flag ? 1 : 0), ease, Jumps: true);
        var n = ContentValues.Numbers(value, 1, 4);
        // One number fills all four components, so "1.2" scales each axis alike and also serves a
        // single part such as LocalPosition.Y. "3 4" becomes 3, 4, 0, 0.
        return new(time, n.Length == 1 ? new(n[0]) : new(n[0], n[1], n.Length > 2 ? n[2] : 0, n.Length > 3 ? n[3] : 0), ease);
    }

    /// <summary>
    /// Needs at least one key, and keys in order of time. Before the first and after the last the
    /// value stands still.
    /// </summary>
    internal Vector4 Evaluate(float time)
    {
        if (time <= _keys[0].Time)
            return _keys[0].Value;
        for (var i = 1; i < _keys.Length; i++)
        {
            ref readonly var key = ref _keys[i];
            if (time >= key.Time)
                continue;
            ref readonly var last = ref _keys[i - 1];
            if (key.Jumps)
                return last.Value;
            // The key before is reached and this one is not, so the divisor is above zero. With
            // keys at 0 and 0.2, time 0.05 is a quarter of the way before the ease bends it.
            return Vector4.Lerp(last.Value, key.Value, Easing.Evaluate(key.Ease, (time - last.Time) / (key.Time - last.Time)));
        }
        return _keys[^1].Value;
    }

    /// <summary>The property as this animator sees it, or none with the reason.</summary>
    internal AnimatedField? Bind(SceneObject root, out string problem)
    {
        problem = "";
        var target = Object is "" or "." ? root : root.Find(Object);
        if (target == null)
        {
            problem = $"\"{root.Path}\" has no object \"{Object}\" below it";
            return null;
        }
        var part = -1;
        var field = Field;
        // "LocalPosition.Y" becomes "LocalPosition" with part 1. "Image.Color" has more than one
        // letter after its dot and stays whole, with part -1.
        if (field.Length > 2 && field[^2] == '.' && "XYZA".IndexOf(field[^1]) is var axis and >= 0)
            (field, part) = (field[..^2], axis);
        if (field == "Active")
            return AnimatedField.Of<bool>(target, o => ((SceneObject)o).ActiveSelf, (o, v) => ((SceneObject)o).SetActive(v));
        var dot = field.IndexOf('.');
        foreach (var component in target.Components)
        {
            // With a dot, only components of that type name count. Without one, dot is -1, the
            // name below is cut from index 0, and the first component with a fitting property
            // wins.
            if (dot >= 0 && component.GetType().Name != field[..dot])
                continue;
            var property = component.GetType().GetProperty(field[(dot + 1)..], BindingFlags.Public | BindingFlags.Instance);
            if (property is { CanRead: true, CanWrite: true } && AnimatedField.Of(component, property, part) is { } found)
                return found;
        }
        problem = $"\"{target.Path}\" has no {Field} that can change over time";
        return null;
    }
}

/// <summary>A property that is written by number, whatever its type. Writing allocates nothing.</summary>
abstract class AnimatedField
{
    public abstract Vector4 Value { get; set; }

    /// <summary>
    /// Gives null for a type without a conversion, and Bind then tries the next component. The part
    /// matters for vectors and colors only.
    /// </summary>
    public static AnimatedField? Of(object owner, PropertyInfo property, int part)
    {
        if (property.PropertyType == typeof(float))
            return Make<float>(static v => new(v), static (v, _) => v.X);
        // Halfway through a mix the number lies between 0 and 1; from 0.5 on it counts as true.
        if (property.PropertyType == typeof(bool))
            return Make<bool>(static v => new(v ? 1 : 0), static (v, _) => v.X >= 0.5f);
        if (property.PropertyType == typeof(int))
            return Make<int>(static v => new(v), static (v, _) => (int)MathF.Round(v.X));
        if (property.PropertyType == typeof(Vector2))
            return Make<Vector2>(static v => new(v, 0, 0), (v, old) => Part(v, new(old, 0, 0)).AsVector2());
        if (property.PropertyType == typeof(Vector3))
            return Make<Vector3>(static v => new(v, 0), (v, old) => Part(v, new(old, 0)).AsVector3());
        if (property.PropertyType == typeof(Color))
            return Make<Color>(static c => c.ToVector(), (v, old) => Color.FromVector(Part(v, old.ToVector())));
        return null;

        Vector4 Part(Vector4 v, Vector4 old)
        {
            if (part < 0)
                return v;
            // Writing 5 to part 1 of (1, 2, 3) gives (1, 5, 3).
            old[part] = v[part];
            return old;
        }

        AnimatedField Make<T>(Func<T, Vector4> read, Func<Vector4, T, T> write)
        {
            // Delegates tied to the owner are made once here, so later reads and writes need
            // neither reflection nor boxing.
            var get = property.GetMethod!.CreateDelegate<Func<T>>(owner);
            var set = property.SetMethod!.CreateDelegate<Action<T>>(owner);
            return new Typed<T>(get, set, read, write);
        }
    }

    public static AnimatedField Of<T>(object owner, Func<object, bool> get, Action<object, bool> set) =>
        new Typed<bool>(() => get(owner), v => set(owner, v), static v => new(v ? 1 : 0), static (v, _) => v.X >= 0.5f);

    sealed class Typed<T>(Func<T> get, Action<T> set, Func<T, Vector4> read, Func<Vector4, T, T> write) : AnimatedField
    {
        public override Vector4 Value
        {
            get => read(get());
            // Reads the present value before each write, because a single part is put into the
            // others as they are now.
            set => set(write(value, get()));
        }
    }
}
