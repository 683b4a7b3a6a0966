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
    [InjectMark] readonly AccountSettingsData _record = null!;
    [InjectMark] readonly FormulasEvaluator _formulas = null!;
    [InjectMark] readonly JSONDatabasesContext _tables = null!;
    [InjectMark] readonly ProgressModel _progress = null!;
    [InjectMark] readonly UnaskedWindowsContext _unasked = null!;

    public static bool IsSignedIn => AppServicesHost.Network.Auth.Profiles.Value?.HasAnySocial() == true;

    /// <summary>Reminds the player if it is time to. Ends when he is back.</summary>
    public async Task ShowReminderAsync(CancellationToken token)
    {
        // Where nobody can sign in, nobody is asked to.
        if (IsSignedIn || !CanSignIn || !IsNextReminderLevelReached(out var index))
            return;
        await Wait.While(static () => CoreHub.States.IsBusy, token);
        _unasked.Open(static () => OpenState<SocialAuthorizationReminderState>());
        await Wait.While(static () => CoreHub.States.IsBusy || IsReminding, token);
        _record.ReminderLevelIndex.Value = index;
    }

    static bool IsReminding => CoreHub.States.Current is SocialAuthorizationReminderState or SocialAuthorizationState;

    /// <summary>True while there is a server, and a service that this computer knows.</summary>
    public static bool CanSignIn => AppServicesHost.Network is { State.Value: not NetworkState.None, Auth: var auth }
        && (auth.IsNetworkAvailable(SocialNetwork.Facebook)
            || auth.IsNetworkAvailable(SocialNetwork.GooglePlay)
            || auth.IsNetworkAvailable(SocialNetwork.AppleSignIn));

    public bool IsNextReminderLevelReached(out int index) =>
        TryGetNextReminderLevelIndex(out index) && _progress.HasReached(_tables.LevelsJDB.AddLevels(LevelId.First, index));

    /// <summary>A formula says after how many levels each reminder comes. There are no more of them where its values stop rising.</summary>
    bool TryGetNextReminderLevelIndex(out int index)
    {
        var previous = 0;
        for (var i = 0; ; i++)
        {
            index = (int)Math.Round(_formulas.Evaluate(FormulaId.SocialAuthorizationReminders, i));
            if (index > _record.ReminderLevelIndex.Value || index <= previous)
                return index > previous;
            previous = index;
        }
    }
}
