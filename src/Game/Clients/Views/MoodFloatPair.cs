using Engine;

namespace Game.Clients;

/// <summary>A number for a mood.</summary>
[Authored]
public struct MoodFloatPair(ClientMood mood, float value)
{
    [Authored] ClientMood _mood = mood;
    [Authored] float _value = value;

    public readonly ClientMood Mood => _mood;

    public readonly float Value => _value;
}
