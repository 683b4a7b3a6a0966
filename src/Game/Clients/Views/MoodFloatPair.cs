using Engine;

namespace Game.Clients;

/// <summary>A number that belongs to a mood of guests, such as their speed.</summary>
[Authored]
public struct MoodFloatPair(ClientMood mood, float value)
{
    [Authored] ClientMood _mood = mood;
    [Authored] float _value = value;

    public readonly ClientMood Mood => _mood;

    public readonly float Value => _value;
}
