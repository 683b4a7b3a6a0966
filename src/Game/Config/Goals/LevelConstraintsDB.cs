using Engine;
using Varnholt.Tools.Collections;

namespace Game.Config;

/// <summary>The texts and icons by which windows show the rules of a level.</summary>
public sealed class LevelConstraintsDB : Asset
{
    [Authored(HasEveryKey = true)] EngineSerializedDictionary<LevelConstraintConfig.Constraints, ConstraintDescriptor> Constraints = [];

    [Authored]
    public sealed class ConstraintDescriptor
    {
        public LocalizedString Description;

        /// <summary>Says that the rule was broken.</summary>
        public LocalizedString Broken;

        /// <summary>Advises the player how to keep the rule next time.</summary>
        public LocalizedString Help;
        public Sprite? Sprite;
        public Sprite? SpriteSmall;
    }

    public ConstraintDescriptor? this[LevelConstraintConfig.Constraints kind] => Get(kind);

    public ConstraintDescriptor? Get(LevelConstraintConfig.Constraints kind) => Constraints.GetValueOrDefault(kind);

    public Sprite? GetIcon(LevelConstraintConfig.Constraints kind, bool small)
    {
        var found = Get(kind);
        return small && found?.SpriteSmall.IsAlive() == true ? found.SpriteSmall : found?.Sprite;
    }
}
