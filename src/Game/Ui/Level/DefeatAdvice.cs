using Game.Progression;

namespace Game.Ui;

/// <summary>Something that may help a player who has lost a level.</summary>
/// <param name="Words">What it is, and what it does.</param>
/// <param name="Upgrade">The upgrade to show in the kitchen; null for anything else.</param>
public readonly record struct DefeatAdvice(string Words, EnhancementConfig? Upgrade = null);
