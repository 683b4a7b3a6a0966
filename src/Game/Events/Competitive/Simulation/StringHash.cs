namespace Game.Events;

/// <summary>Makes a number out of a text, the same on every computer and in every run.</summary>
public static class StringHash
{
    public static int Compute(string text)
    {
        var first = 5381;
        var second = 5381;
        unchecked
        {
            for (var i = 0; i < text.Length && text[i] != 0; i += 2)
            {
                first = first * 33 ^ text[i];
                if (i + 1 == text.Length || text[i + 1] == 0)
                    break;
                second = second * 33 ^ text[i + 1];
            }
            return first + second * 1566083941;
        }
    }
}
