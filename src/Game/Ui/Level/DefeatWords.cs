using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using SVCore;

namespace Game.Ui;

/// <summary>What a player is told about a level that he has lost.</summary>
/// <param name="Reason">What happened. It is empty when the reason is not known.</param>
/// <param name="Help">What could go better the next time.</param>
public readonly record struct DefeatWords(LocalizedString Reason, LocalizedString Help)
{
    /// <param name="sender">The name of what has ended the level, such as a broken rule.</param>
    /// <param name="target">The goal of the level. If it was reached, the defeat has another reason.</param>
    /// <param name="isFetchingKnown">True when the player has met guests who order something.</param>
    public static DefeatWords Find(
        LevelEndReason reason, string sender, ILevelTarget? target, LevelConstraintsDB rules, bool isFetchingKnown = true) => reason switch
    {
        LevelEndReason.RunOutMainTime when target?.IsSuccess() == true =>
            Of(LocKeys.UI.WindowLevelFailedWarningWaiting, LocKeys.UI.WindowLevelFailedWaitingHelp),
        LevelEndReason.RunOutMainTime => Of(
            LocKeys.UI.WindowLevelFailedWarningTime,
            isFetchingKnown ? LocKeys.UI.WindowLevelFailedTimeHelp : LocKeys.UI.WindowLevelFailedWaitingHelp),
        LevelEndReason.RunOutClients => Of(LocKeys.UI.WindowLevelFailedWarningGuests, WayTo(target?.Target)),
        LevelEndReason.UserExit => Of(LocKeys.UI.WindowLevelFailedGivenUp, LocKeys.UI.WindowLevelFailedGivenUpHelp),
        LevelEndReason.ConstraintFailed => OfRule(sender, rules),
        _ => default,
    };

    /// <summary>What brings more of what the level asks for.</summary>
    static LocKey WayTo(LevelTargetConfig.Targets? goal) => goal switch
    {
        LevelTargetConfig.Targets.Bucks => LocKeys.UI.WindowLevelFailedCoinsHelp,
        LevelTargetConfig.Targets.Likes => LocKeys.UI.WindowLevelFailedLikesHelp,
        LevelTargetConfig.Targets.Smiles => LocKeys.UI.WindowLevelFailedSmilesHelp,
        _ => LocKeys.UI.WindowLevelFailedBubblesHelp,
    };

    static DefeatWords OfRule(string name, LevelConstraintsDB rules) =>
        Enum.TryParse<LevelConstraintConfig.Constraints>(name, out var rule) && rules[rule] is { } broken
            ? new(broken.Broken, broken.Help)
            : default;

    static DefeatWords Of(LocKey reason, LocKey help) => new(reason.ToLocalizedString(), help.ToLocalizedString());
}
