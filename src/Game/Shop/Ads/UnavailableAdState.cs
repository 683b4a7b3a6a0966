using Services.Ads;
using SVCore;

namespace Game.Shop;

/// <summary>No advertisement is ready. The player can wait here for the next one, and then watch it for what he wanted.</summary>
public sealed class UnavailableAdState : PausingWindowState<UIUnavailableAdContext>
{
    public sealed class StateData : RestorableStateData
    {
        public bool PauseGame { get; init; }

        /// <summary>An advertisement has come, and the player wants to watch it.</summary>
        public Action? OnShowAd { get; init; }

        /// <summary>The player leaves the window. When he goes to watch, <see cref="OnShowAd"/> comes first.</summary>
        public Action? OnLeave { get; init; }
    }

    public StateData? Data => RawData as StateData;

    /// <summary>Lets the player watch an advertisement, and wait for it when none is ready.</summary>
    /// <param name="placement">What he gets for it, as the advertising network calls it.</param>
    /// <param name="pauseGame">The game stands still while he waits.</param>
    /// <returns>He has watched it to the end.</returns>
    public static async Task<bool> WatchAsync(string placement, bool pauseGame = false) =>
        await WaitForAdAsync(pauseGame) && (await AdsManager.Instance.ShowRewardedVideo(placement)).IsSuccess;

    /// <summary>Ends at once when an advertisement is ready, and otherwise when the player has waited for one in this window.</summary>
    /// <returns>False when the player did not wait.</returns>
    public static Task<bool> WaitForAdAsync(bool pauseGame = false)
    {
        if (AdsManager.Instance.IsRewardedReady)
            return Task.FromResult(true);
        if (AdsManager.Instance.IsAdOpen.Value)
            return Task.FromResult(false);   // a second tap on what has just opened one
        var answer = new TaskCompletionSource<bool>();
        CoreHub.States.Open<UnavailableAdState>(new StateData
        {
            PauseGame = pauseGame,
            OnShowAd = () => answer.TrySetResult(true),
            OnLeave = () => answer.TrySetResult(false),
        });
        return answer.Task;
    }

    protected override void CreateDefaultData() => SetData(new StateData());

    protected override bool PausesGame => Data is { PauseGame: true };

    protected override void OnDisableState()
    {
        base.OnDisableState();
        if (!CoreHub.States.HaveStateOnStack<UnavailableAdState>())   // from a window that covers this one, he comes back here
            Data?.OnLeave?.Invoke();
    }

    protected override void CleanUpData()
    {
        Data?.OnLeave?.Invoke();
        base.CleanUpData();
    }
}
