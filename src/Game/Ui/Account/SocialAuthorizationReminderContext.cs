using System.Threading;
using Engine;
using Game.Background;
using Game.Config;
using Game.Models;
using Services.Network;
using SVCore;

namespace Game.Ui;

/// <summary>Knows at which levels a player is reminded to sign in, and that each of them reminds him once.</summary>
public sealed class SocialAuthorizationReminderContext : BaseDataContext
{
    static AccountSettingsData Record => GetContext<StorageContext>().Get<AccountSettingsData>();

    public static bool IsSignedIn => AppServicesHost.Network.Auth.Profiles.Value?.HasAnySocial() == true;

    /// <summary>Reminds the player if it is time to. Ends when he is back.</summary>
    public static async Task ShowReminderAsync(CancellationToken token)
    {
        // Where nobody can sign in, nobody is asked to.
        if (IsSignedIn || !CanSignIn || !IsNextReminderLevelReached(out var index))
            return;
        await Wait.While(static () => CoreHub.States.IsBusy, token);
        CoreHub.States.Switch<SocialAuthorizationReminderState>(addToStack: true);
        await Wait.While(static () => CoreHub.States.IsBusy || IsReminding, token);
        Record.ReminderLevelIndex.Value = index;
    }

    static bool IsReminding => CoreHub.States.Current is SocialAuthorizationReminderState or SocialAuthorizationState;

    /// <summary>There is a server, and a service that this computer knows.</summary>
    public static bool CanSignIn => AppServicesHost.Network is { State.Value: not NetworkState.None, Auth: var auth }
        && (auth.IsNetworkAvailable(SocialNetwork.Facebook)
            || auth.IsNetworkAvailable(SocialNetwork.GooglePlay)
            || auth.IsNetworkAvailable(SocialNetwork.AppleSignIn));

    public static bool IsNextReminderLevelReached(out int index) => TryGetNextReminderLevelIndex(out index)
        && CoreHub.Models.Get<ProgressModel>().HasReached(GetContext<JSONDatabasesContext>().LevelsJDB.AddLevels(LevelId.First, index));

    /// <summary>A formula says after how many levels each reminder comes. There are no more of them where its values stop rising.</summary>
    static bool TryGetNextReminderLevelIndex(out int index)
    {
        var formulas = GetContext<DatabasesContext>().FormulasEvaluator;
        var previous = 0;
        for (var i = 0; ; i++)
        {
            index = (int)Math.Round(formulas.Evaluate(FormulaId.SocialAuthorizationReminders, i));
            if (index > Record.ReminderLevelIndex.Value || index <= previous)
                return index > previous;
            previous = index;
        }
    }
}
