using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Varnholt.Tools;

sealed class Vector2Converter() : NumbersConverter<Vector2, float>(2, "x", "y")
{
    protected override void Take(Vector2 value, Span<float> parts) => value.CopyTo(parts);

    protected override Vector2 Make(ReadOnlySpan<float> parts) => new(parts);
}

sealed class Vector3Converter() : NumbersConverter<Vector3, float>(3, "x", "y", "z")
{
    protected override void Take(Vector3 value, Span<float> parts) => value.CopyTo(parts);

    protected override Vector3 Make(ReadOnlySpan<float> parts) => new(parts);
}

sealed class Vector4Converter() : NumbersConverter<Vector4, float>(4, "x", "y", "z", "w")
{
    protected override void Take(Vector4 value, Span<float> parts) => value.CopyTo(parts);

    protected override Vector4 Make(ReadOnlySpan<float> parts) => new(parts);
}

sealed class QuaternionConverter() : NumbersConverter<Quaternion, float>(4, "x", "y", "z", "w")
{
    protected override void Take(Quaternion value, Span<float> parts) => value.AsVector4().CopyTo(parts);

    protected override Quaternion Make(ReadOnlySpan<float> parts) => new Vector4(parts).AsQuaternion();
}

sealed class ColorConverter() : NumbersConverter<Color, float>(4, "r", "g", "b", "a")
{
    protected override void Take(Color value, Span<float> parts) => value.ToVector().CopyTo(parts);

    protected override Color Make(ReadOnlySpan<float> parts) => Color.FromVector(new Vector4(parts));
}

sealed class Color32Converter() : NumbersConverter<Color32, byte>(4, "r", "g", "b", "a")
{
    protected override void Take(Color32 value, Span<byte> parts) => (parts[0], parts[1], parts[2], parts[3]) = value;

    protected override Color32 Make(ReadOnlySpan<byte> parts) => new(parts[0], parts[1], parts[2], parts[3]);
}

sealed class RectConverter() : NumbersConverter<Rect, float>(4, "x", "y", "width", "height")
{
    protected override void Take(Rect value, Span<float> parts) => (parts[0], parts[1], parts[2], parts[3]) = value;

    protected override Rect Make(ReadOnlySpan<float> parts) => new(parts[0], parts[1], parts[2], parts[3]);
}

/// <summary>Stores a rectangle as [x, y, width, height].</summary>
sealed class RectIntShortConverter() : NumbersConverter<RectInt, int>(4)
{
    protected override void Take(RectInt value, Span<int> parts) => (parts[0], parts[1], parts[2], parts[3]) = value;

    protected override RectInt Make(ReadOnlySpan<int> parts) => new(parts[0], parts[1], parts[2], parts[3]);
}

/// <summary>Stores a vector as [x, y].</summary>
sealed class Vector2IntShortConverter() : NumbersConverter<Vector2Int, int>(2)
{
    protected override void Take(Vector2Int value, Span<int> parts) => (parts[0], parts[1]) = value;

    protected override Vector2Int Make(ReadOnlySpan<int> parts) => new(parts[0], parts[1]);
}

sealed class Vector3IntConverter() : NumbersConverter<Vector3Int, int>(3, "x", "y", "z")
{
    protected override void Take(Vector3Int value, Span<int> parts) => (parts[0], parts[1], parts[2]) = value;

    protected override Vector3Int Make(ReadOnlySpan<int> parts) => new(parts[0], parts[1], parts[2]);
}

sealed class PaddingConverter() : NumbersConverter<Padding, float>(4, "left", "right", "top", "bottom")
{
    protected override void Take(Padding value, Span<float> parts) => (parts[0], parts[1], parts[2], parts[3]) = value;

    protected override Padding Make(ReadOnlySpan<float> parts) => new(parts[0], parts[1], parts[2], parts[3]);
}

/// <summary>Stores the sixteen numbers of a matrix, row by row.</summary>
sealed class Matrix4x4Converter() : NumbersConverter<Matrix4x4, float>(16)
{
    protected override void Take(Matrix4x4 value, Span<float> parts)
    {
        for (int i = 0; i < parts.Length; i++)
            parts[i] = value[i / 4, i % 4];
    }

    protected override Matrix4x4 Make(ReadOnlySpan<float> parts)
    {
        var matrix = new Matrix4x4();
        for (int i = 0; i < parts.Length; i++)
            matrix[i / 4, i % 4] = parts[i];
        return matrix;
    }
}

/// <summary>Stores a value made of two others, as an object with a member for each.</summary>
abstract class PairConverter<T, TFirst, TSecond>(string first, string second) : JsonConverter where T : struct
{
    protected abstract (TFirst, TSecond) Take(T value);

    protected abstract T Make(TFirst first, TSecond second);

    public override bool CanConvert(Type objectType) => objectType == typeof(T) || objectType == typeof(T?);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        if (value == null)
        {
            writer.WriteNull();
            return;
        }
        var (firstValue, secondValue) = Take((T)value);
        writer.WriteStartObject();
        writer.WritePropertyName(first);
        serializer.Serialize(writer, firstValue);
        writer.WritePropertyName(second);
        serializer.Serialize(writer, secondValue);
        writer.WriteEndObject();
    }

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return objectType == typeof(T) ? default(T) : null;
        var members = JObject.Load(reader);
        return Make(Read<TFirst>(first), Read<TSecond>(second));

        TPart Read<TPart>(string name) => members.TryGetValue(name, out var member) ? member.ToObject<TPart>(serializer)! : default!;
    }
}

sealed class BoundsConverter() : PairConverter<Bounds, Vector3, Vector3>("center", "extents")
{
    protected override (Vector3, Vector3) Take(Bounds value) => (value.Center, value.Extents);

    protected override Bounds Make(Vector3 first, Vector3 second) => new(first, second);
}

sealed class BoundsIntConverter() : PairConverter<BoundsInt, Vector3Int, Vector3Int>("position", "size")
{
    protected override (Vector3Int, Vector3Int) Take(BoundsInt value) => (value.Position, value.Size);

    protected override BoundsInt Make(Vector3Int first, Vector3Int second) => new(first, second);
}

sealed class PlaneConverter() : PairConverter<Plane, Vector3, float>("normal", "distance")
{
    protected override (Vector3, float) Take(Plane value) => (value.Normal, value.D);

    protected override Plane Make(Vector3 first, float second) => new(first, second);
}
