using Engine;

namespace SVCore;

/// <summary>A line of text that the narrator says.</summary>
public sealed class GodVoice : Behaviour;
