using Engine;
using Varnholt.Tools.Collections;

namespace Game.Config;

/// <summary>How windows speak of what a level wants.</summary>
public sealed class LevelTargetsDB : Asset
{
    [Authored(HasEveryKey = true)] EngineSerializedDictionary<LevelTargetConfig.Targets, TargetDescriptor> Targets = [];

    [Authored]
    public sealed class TargetDescriptor
    {
        public LocalizedString Description;

        /// <summary>As an order to the player; takes the amount.</summary>
        public LocalizedString TargetOrder;

        /// <summary>How much of it there is; takes that and the amount that was wanted.</summary>
        public LocalizedString Reached;
        public Sprite? Sprite;
        public Sprite? SpriteSmall;
    }

    public TargetDescriptor? this[LevelTargetConfig.Targets kind] => Get(kind);

    public TargetDescriptor? Get(LevelTargetConfig.Targets kind) => Targets.GetValueOrDefault(kind);

    public Sprite? GetIcon(LevelTargetConfig.Targets kind) => Get(kind)?.Sprite;
}
