using Binding;
using Engine;
using Game.Progression;

namespace Game.Events;

public sealed partial class UIBattlepassContext
{
    /// <summary>Whether the player can take a prize, or has taken it.</summary>
    public enum CollectStateEnum
    {
        Unknown = 0,
        Locked = 1,
        Available = 2,
        JustCollected = 3,
        Collected = 4,
    }

    /// <summary>Whether a golden prize has a lock.</summary>
    public enum ElementVipStateEnum
    {
        Unknown = 0,
        Locked = 1,
        JustUnlocked = 2,
        Unlocked = 3,
    }

    /// <summary>A step with its free and its golden prize. Its view says where its parts are.</summary>
    public sealed class BattlepassListElement : MultiClickListElementData
    {
        public readonly EnumProperty<ElementVipStateEnum> ElementVipState = new();
        public readonly EnumProperty<CollectStateEnum> FreeRewardCollectState = new(), GoldRewardCollectState = new();
        public readonly CommandProperty PlayUnlockFX = new();
        public readonly TransformProperty DividerPos = new(), FreeParticlePos = new(), GoldParticlePos = new();
        public readonly TransformProperty FreeRewardTransform = new(), FreeRewardGrabTransform = new(), FreeRewardHintPoint = new();
        public readonly TransformProperty GoldenRewardTransform = new(), GoldenRewardHintPoint = new();

        // Each prize begins to float at another moment, so that they don't all move in step.
        readonly FloatProperty FreeRewardFloatingDelay = new(Engine.Random.Value), GoldRewardFloatingDelay = new(Engine.Random.Value);

        readonly StringProperty FreeCount = new(""), GoldenCount = new("");
        readonly SpriteProperty FreeIcon = new(), GoldenIcon = new();
        readonly IntProperty Tier = new();

        public BattlepassListElement() { }

        public BattlepassListElement(BattlepassConfig.TierInfo tier, BattlepassConfig config)
        {
            TierInfo = tier;
            Tier.Value = tier.Number;
            (FreeIcon.Value, FreeCount.Value) = Summarize(tier.CommonRewards, config.CommonBoxIcon);
            (GoldenIcon.Value, GoldenCount.Value) = Summarize(tier.PremiumRewards, config.GoldenBoxIcon);
        }

        public BattlepassConfig.TierInfo TierInfo { get; } = BattlepassConfig.TierInfo.None;

        /// <summary>True while a prize lies here for the player.</summary>
        public bool HasReward =>
            FreeRewardCollectState.Value == CollectStateEnum.Available || GoldRewardCollectState.Value == CollectStateEnum.Available;

        /// <param name="reachedTier">How far the player has seen himself come.</param>
        public void UpdateStatus(BattlepassModel model, int reachedTier)
        {
            var isReached = reachedTier >= TierInfo.Number;
            FreeRewardCollectState.Value = StateOf(model.IsCollected(false, TierInfo.Number), isReached);
            GoldRewardCollectState.Value = StateOf(model.IsCollected(true, TierInfo.Number), isReached && model.VipActive.Value);
        }

        static CollectStateEnum StateOf(bool isCollected, bool isAvailable) =>
            isCollected ? CollectStateEnum.Collected : isAvailable ? CollectStateEnum.Available : CollectStateEnum.Locked;

        /// <summary>What the step shows for its rewards. Several of them lie in a box.</summary>
        static (Sprite? Icon, string Count) Summarize(IReadOnlyList<RewardAmount> rewards, Sprite? box) =>
            rewards.Count == 1 ? (rewards[0].Icon, rewards[0].AmountText) : (box, "");
    }
}
