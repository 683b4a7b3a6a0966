using Engine;
using Varnholt.Tools.Collections;

namespace Game.Config;

/// <summary>The texts and icons by which windows show the goal of a level.</summary>
public sealed class LevelTargetsDB : Asset
{
    [Authored(HasEveryKey = true)] EngineSerializedDictionary<LevelTargetConfig.Targets, TargetDescriptor> Targets = [];

    [Authored]
    public sealed class TargetDescriptor
    {
        public LocalizedString Description;

        /// <summary>Asks the player to reach the goal. Takes the amount.</summary>
        public LocalizedString TargetOrder;

        /// <summary>Says how far the player has come. Takes what he has reached and what the goal asks for.</summary>
        public LocalizedString Reached;
        public Sprite? Sprite;
        public Sprite? SpriteSmall;
    }

    public TargetDescriptor? this[LevelTargetConfig.Targets kind] => Get(kind);

    public TargetDescriptor? Get(LevelTargetConfig.Targets kind) => Targets.GetValueOrDefault(kind);

    public Sprite? GetIcon(LevelTargetConfig.Targets kind) => Get(kind)?.Sprite;
}
