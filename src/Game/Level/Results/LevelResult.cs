using Game.Clients;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.Level;

public sealed partial class LevelResultState
{
    /// <summary>How a level went. The session makes it and tells it to everybody; then the player sees it.</summary>
    public sealed class LevelResult : IEventArgs, IRestorableStateData
    {
        public required LevelId Level { get; init; }

        /// <summary>Name of what has ended the level, such as the constraint that was broken.</summary>
        public required string Sender { get; init; }

        public required LevelEarningsLedger Earnings { get; init; }
        public required LevelRewardList Rewards { get; init; }
        public DifficultyEnum Difficulty { get; init; }
        public LevelStatsSnapshot Stats { get; init; }
        public LevelEndReason Reason { get; init; }

        /// <summary>What had to be collected; null in a level without such a goal.</summary>
        public ILevelTarget? Target { get; init; }

        public ILevelConstraint[] Constraints { get; init; } = [];

        /// <summary>What the boosts and second chances that were used are worth.</summary>
        public CurrencyAmount SpentValue { get; init; }

        public int BoostsUsed { get; init; }
        public int InLevelBoostsUsed { get; init; }
        public int SecondChancesUsed { get; init; }

        /// <summary>Coins that an advertisement has added.</summary>
        public int ExtraCoins { get; set; }

        /// <summary>True when the level is won.</summary>
        public bool IsCompleted { get; init; }
    }
}
