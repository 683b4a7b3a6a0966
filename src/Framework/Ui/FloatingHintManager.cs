using Engine;

namespace SVCore;

/// <summary>Lets texts and pictures rise over the world.</summary>
public sealed class FloatingHintManager : Behaviour;
