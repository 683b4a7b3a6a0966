using Engine;

namespace Game.Equipment;

/// <summary>A point to which visitors go while nobody plays.</summary>
public abstract class BaseDecorTargetView : Behaviour;
