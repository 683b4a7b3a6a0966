using Engine;

namespace Varnholt.Tools;

/// <summary>
/// The game's random values. Operations without a generator draw from the engine's chance, those that say
/// so from the shared one, <see cref="Random"/>; both can be seeded, so that a run repeats itself. Main thread only.
/// </summary>
public static class RandomTools
{
    const float FullTurn = 6.2831855f;
    const float QuarterTurn = 1.5707964f;
    const float DegreesToRadians = 0.017453292f;

    /// <summary>The shared generator, for whoever has none of its own.</summary>
    public static System.Random Random { get; private set; } = new();

    /// <summary>Makes the shared generator start over with a known sequence.</summary>
    public static void Seed(int seed) => Random = new System.Random(seed);

    public static int GenerateRandomSeed() => Guid.NewGuid().GetHashCode();

    public static bool RandomBool() => Engine.Random.Range(0, 2) == 1;

    public static bool RandomBool(System.Random random) => random.Next(0, 2) == 1;

    public static bool RandomChance(float chance, float maxChance = 1) => Engine.Random.Range(0, maxChance) <= chance;

    /// <summary>Whether a chance comes true. Uses the shared generator.</summary>
    public static bool RandomChance(double chance, double maxChance = 1) => Random.NextDouble() * maxChance <= chance;

    public static bool RandomChance(float chance, float maxChance, System.Random random) =>
        (float)(random.NextDouble() * maxChance) <= chance;

    /// <summary>A number between the two, both included.</summary>
    public static float RandomFloat(float minInclusive, float maxInclusive) => Engine.Random.Range(minInclusive, maxInclusive);

    public static float RandomFloat(float min, float max, System.Random random) => (float)(random.NextDouble() * (max - min) + min);

    /// <summary>A whole number between the two, both included.</summary>
    public static int RandomInt(int minInclusive, int maxInclusive) => Engine.Random.Range(minInclusive, maxInclusive + 1);

    /// <summary>A whole number between the two, both included.</summary>
    public static int RandomInt(int min, int max, System.Random random) => random.Next(min, max + 1);

    /// <summary>A whole number between the two, both included. Uses the shared generator.</summary>
    public static long RandomLong(long minInclusive, long maxInclusive) =>
        unchecked(minInclusive + (long)RandomOffset((ulong)(maxInclusive - minInclusive)));

    /// <summary>A whole number between the two, both included. Uses the shared generator.</summary>
    public static ulong RandomLong(ulong minInclusive, ulong maxInclusive) =>
        unchecked(minInclusive + RandomOffset(maxInclusive - minInclusive));

    /// <summary>A number of either sign, at least and at most that far from 0.</summary>
    public static float RandomRing(float minInclusive, float maxInclusive)
    {
        bool isPositive = RandomBool();
        float magnitude = Engine.Random.Range(minInclusive, maxInclusive);
        return isPositive ? magnitude : -magnitude;
    }

    /// <summary>A whole number of either sign; here the greater distance is not reached.</summary>
    public static int RandomRing(int minInclusive, int maxExclusive)
    {
        bool isPositive = RandomBool();
        int magnitude = Engine.Random.Range(minInclusive, maxExclusive);
        return isPositive ? magnitude : -magnitude;
    }

    /// <summary>A point inside a rectangle. Shared unless a generator is given.</summary>
    public static Vector2 RandomPointInRect(Vector2 leftBottom, Vector2 rightTop, System.Random? random = null)
    {
        random ??= Random;
        float x = RandomFloat(leftBottom.X, rightTop.X, random);
        float y = RandomFloat(leftBottom.Y, rightTop.Y, random);
        return new Vector2(x, y);
    }

    /// <summary>
    /// A cell on the outline of the rectangle after it was shrunk or grown by chance within the two limits.
    /// The rectangle's position is its centre here. Shared unless a generator is given.
    /// </summary>
    public static Vector2Int RandomPointNearRectEdge(RectInt edge, int innerBias, int outerBias, System.Random? random = null)
    {
        random ??= Random;
        int growth = random.Next(1 - innerBias, outerBias + 1);
        int width = edge.Width + 2 * growth;
        int height = edge.Height + 2 * growth;
        int left = edge.X - width / 2, right = edge.X + width / 2;
        int bottom = edge.Y - height / 2, top = edge.Y + height / 2;

        int cell = random.Next(0, 2 * width + 2 * height - 4);
        if (cell < width)
            return new Vector2Int(left + cell, bottom);
        if (cell < 2 * width)
            return new Vector2Int(left + cell - width, top);

        int side = cell - 2 * width;
        int between = height - 2;   // the corners belong to the rows
        return side < between
            ? new Vector2Int(left, bottom + 1 + side)
            : new Vector2Int(right, bottom + 1 + side - between);
    }

    /// <summary>
    /// A point on the outline of the rectangle after it was shrunk or grown by chance within the two limits.
    /// The rectangle's position is its centre here. Shared unless a generator is given.
    /// </summary>
    public static Vector2 RandomPointNearRectEdge(Rect edge, float innerBias, float outerBias, System.Random? random = null)
    {
        random ??= Random;
        float growth = RandomFloat(-innerBias, outerBias, random);
        float width = edge.Width + 2 * growth;
        float height = edge.Height + 2 * growth;
        float left = edge.X - width * 0.5f, right = edge.X + width * 0.5f;
        float bottom = edge.Y - height * 0.5f, top = edge.Y + height * 0.5f;

        float way = (float)(random.NextDouble() * (2 * width + 2 * height));
        if (way < width)
            return new Vector2(left + way, bottom);
        if (way < 2 * width)
            return new Vector2(left + way - width, top);

        float side = way - 2 * width;
        return side < height ? new Vector2(left, bottom + side) : new Vector2(right, bottom + side - height);
    }

    public static Vector2 RandomDirection2D() => Direction(Engine.Random.Range(0, FullTurn));

    /// <summary>A direction at least that many degrees away from the horizontal and the vertical.</summary>
    public static Vector2 RandomDirection2D(float minDegAAAngle)
    {
        float margin = minDegAAAngle * DegreesToRadians;
        float angle = Engine.Random.Range(margin, QuarterTurn - margin);
        int quadrant = Engine.Random.Range(1, 5);
        return Direction(angle + (quadrant - 1) * QuarterTurn);
    }

    public static int RandomIndex<T>(IReadOnlyList<T> list) => list.Count == 0 ? -1 : Engine.Random.Range(0, list.Count);

    public static int RandomIndex<T>(IReadOnlyList<T> list, System.Random random) => list.Count == 0 ? -1 : random.Next(0, list.Count);

    public static T? RandomItem<T>(IReadOnlyList<T> list) => list.Count == 0 ? default : list[Engine.Random.Range(0, list.Count)];

    public static T? RandomItem<T>(IReadOnlyList<T> list, System.Random random) =>
        list.Count == 0 ? default : list[random.Next(0, list.Count)];

    /// <summary>
    /// An item with a chance in proportion to its weight; the default value when there is none. Uses the shared generator.
    /// </summary>
    public static T? RandomByWeight<T>(IReadOnlyList<T> list, Func<T, float> weightSelector) =>
        RandomByWeight(list, Random, weightSelector);

    /// <summary>An item with a chance in proportion to its weight; the default value when there is none.</summary>
    public static T? RandomByWeight<T>(IReadOnlyList<T> list, System.Random random, Func<T, float> weightSelector)
    {
        float sum = 0;
        for (int i = 0; i < list.Count; i++)
            sum += weightSelector(list[i]);

        float target = sum * (float)random.NextDouble();
        float running = 0;
        for (int i = 0; i < list.Count; i++)
        {
            running += weightSelector(list[i]);
            if (target <= running)
                return list[i];
        }
        return default;
    }

    /// <summary>
    /// An index from the first to the last with a chance in proportion to its weight; the last when none fits. Uses the shared
    /// generator.
    /// </summary>
    public static int RandomIndexByWeight(int minIndex, int maxIndex, Func<int, float> weightSelector) =>
        RandomIndexByWeight(minIndex, maxIndex, Random, weightSelector);

    /// <summary>An index from the first to the last with a chance in proportion to its weight; the last when none fits.</summary>
    public static int RandomIndexByWeight(int minIndex, int maxIndex, System.Random random, Func<int, float> weightSelector)
    {
        float sum = 0;
        for (int i = minIndex; i <= maxIndex; i++)
            sum += weightSelector(i);

        float target = sum * (float)random.NextDouble();
        float running = 0;
        for (int i = minIndex; i <= maxIndex; i++)
        {
            running += weightSelector(i);
            if (target <= running)
                return i;
        }
        return maxIndex;
    }

    /// <summary>
    /// Items of the list without end: all of them by chance, then all again, and with three or more never the same
    /// twice in a row. The list may change between two steps.
    /// </summary>
    public static IEnumerator<T?> MakeInfiniteSequenceWithNoConsecutiveDuplicates<T>(IReadOnlyList<T> list)
    {
        var indicesBag = new List<int>();
        while (true)
        {
            if (list.Count < 2)
            {
                yield return list.Count == 0 ? default : list[0];
                continue;
            }
            if (indicesBag.Count != list.Count)
            {
                indicesBag.Clear();
                for (int index = 0; index < list.Count; index++)
                    indicesBag.Add(index);
            }
            for (int i = 0; i < indicesBag.Count && indicesBag.Count == list.Count; i++)
            {
                // The last item of one round stands in the last place; it must not begin the next one.
                int kept = i == 0 && indicesBag.Count > 2 ? 1 : 0;
                int picked = Engine.Random.Range(i, indicesBag.Count - kept);
                (indicesBag[i], indicesBag[picked]) = (indicesBag[picked], indicesBag[i]);
                yield return list[indicesBag[i]];
            }
        }
    }

    /// <summary>A number from 0 to the length, both included; a length of 0 draws nothing.</summary>
    static ulong RandomOffset(ulong length)
    {
        if (length == 0)
            return 0;
        Span<byte> bytes = stackalloc byte[8];
        Random.NextBytes(bytes);
        ulong draw = BitConverter.ToUInt64(bytes);
        return length == ulong.MaxValue ? draw : draw % (length + 1);
    }

    static Vector2 Direction(float radians) => new(MathF.Cos(radians), MathF.Sin(radians));
}
