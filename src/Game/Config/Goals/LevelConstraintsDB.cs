using Engine;
using Varnholt.Tools.Collections;

namespace Game.Config;

/// <summary>How windows speak of what must not happen in a level.</summary>
public sealed class LevelConstraintsDB : Asset
{
    [Authored(HasEveryKey = true)] EngineSerializedDictionary<LevelConstraintConfig.Constraints, ConstraintDescriptor> Constraints = [];

    [Authored]
    public sealed class ConstraintDescriptor
    {
        public LocalizedString Description;

        /// <summary>What has happened when it did not hold.</summary>
        public LocalizedString Broken;

        /// <summary>What a player could do, so that it does not happen again.</summary>
        public LocalizedString Help;
        public Sprite? Sprite;
        public Sprite? SpriteSmall;
    }

    public ConstraintDescriptor? this[LevelConstraintConfig.Constraints kind] => Get(kind);

    public ConstraintDescriptor? Get(LevelConstraintConfig.Constraints kind) => Constraints.GetValueOrDefault(kind);

    public Sprite? GetIcon(LevelConstraintConfig.Constraints kind, bool small) => Get(kind) is not { } found ? null
        : small && found.SpriteSmall.IsAlive() ? found.SpriteSmall : found.Sprite;
}
