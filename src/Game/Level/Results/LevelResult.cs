using Game.Clients;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.Level;

public sealed partial class LevelResultState
{
    /// <summary>How a level went. The session fills it and tells it to everybody; then it is shown.</summary>
    public sealed class LevelResult : IEventArgs, IRestorableStateData
    {
        public required LevelId Level { get; init; }

        /// <summary>Who has ended it, as that one calls himself.</summary>
        public required string Sender { get; init; }

        public required LevelEarningsLedger Earnings { get; init; }
        public required LevelRewardList Rewards { get; init; }
        public DifficultyEnum Difficulty { get; init; }
        public LevelStatsSnapshot Stats { get; init; }
        public LevelEndReason Reason { get; init; }

        /// <summary>None in a level without a goal.</summary>
        public ILevelTarget? Target { get; init; }

        public ILevelConstraint[] Constraints { get; init; } = [];

        /// <summary>What the boosts and second chances that were used are worth.</summary>
        public CurrencyAmount SpentValue { get; init; }

        public int BoostsUsed { get; init; }
        public int InLevelBoostsUsed { get; init; }
        public int SecondChancesUsed { get; init; }

        /// <summary>What an advertisement adds.</summary>
        public int ExtraCoins { get; set; }

        /// <summary>The level is won.</summary>
        public bool IsCompleted { get; init; }
    }
}
