using SVCore;

namespace Game.Ui;

/// <summary>The blind with the sign of the restaurant.</summary>
public sealed class LogoShutterNode : AnimatedShutterNode;
