using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;

namespace Game.Ui;

/// <summary>What a player is told about a level that he has lost.</summary>
/// <param name="Reason">What happened. It is empty when nobody can say.</param>
/// <param name="Help">What could go better the next time.</param>
public readonly record struct DefeatWords(LocalizedString Reason, LocalizedString Help)
{
    /// <param name="sender">Who has ended the level: a broken rule gives its name.</param>
    /// <param name="target">One that is reached was not the reason.</param>
    public static DefeatWords Find(LevelEndReason reason, string sender, ILevelTarget? target, LevelConstraintsDB rules) => reason switch
    {
        LevelEndReason.RunOutMainTime when target?.IsSuccess() == true => Of(LocKeys.UI.WindowLevelFailedWarningWaiting, LocKeys.UI.WindowLevelFailedWaitingHelp),
        LevelEndReason.RunOutMainTime => Of(LocKeys.UI.WindowLevelFailedWarningTime, LocKeys.UI.WindowLevelFailedTimeHelp),
        LevelEndReason.RunOutClients => Of(LocKeys.UI.WindowLevelFailedWarningGuests, LocKeys.UI.WindowLevelFailedBubblesHelp),
        LevelEndReason.UserExit => Of(LocKeys.UI.WindowLevelFailedGivenUp, LocKeys.UI.WindowLevelFailedGivenUpHelp),
        LevelEndReason.ConstraintFailed when Enum.TryParse<LevelConstraintConfig.Constraints>(sender, out var rule) && rules[rule] is { } broken => new(broken.Broken, broken.Help),
        _ => default,
    };

    static DefeatWords Of(SVCore.LocKey reason, SVCore.LocKey help) => new(reason.ToLocalizedString(), help.ToLocalizedString());
}
