using Engine;
using Game.Progression;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>The bubbles and questions that any window can open.</summary>
static class PopupsPage
{
    [DrawnAs("gallery/question")]
    static void ShowDialog() => ShowAsync(static () =>
    {
        CoreHub.States.SetStateData<CustomDialogState>(new CustomDialogState.DialogData("Start this level again? It costs a life.",
            [new(true, "NO", true, null), new(false, "YES", true, null)], pauseGame: true));
        CoreHub.States.Switch<CustomDialogState>(addToStack: true);
    }).Forget();

    /// <summary>One after the other, a second and a half each, at the corners and in the middle.</summary>
    [DrawnAs("gallery/popups")]
    static void ShowPopups() => ShowAsync(static () => ShowOneByOne().Forget()).Forget();

    static async Task ShowOneByOne()
    {
        var rewards = Assets.Load<RewardsDB>("built/databases/rewards")!;
        rewards.Initialize();
        RewardAmount.ResolvedReward[] prizes = [new RewardAmount(rewards.GetByAlias("Soft"), new(50, 50)).Resolve(), new RewardAmount(rewards.GetByAlias("Hard"), new(5, 5)).Resolve()];
        foreach (var request in (PopupRequest[])[
            PopupRequest.CreateTextHint(new(Screen.Width / 2f, Screen.Height / 2f, 0), PopupOrientation.Above, "A few words about something"),
            PopupRequest.CreateTextHint(new(60, 100, 0), PopupOrientation.Above, "In the corner the bubble stays on the screen"),
            PopupRequest.CreateRewardDetails(new(Screen.Width - 60, Screen.Height - 100, 0), PopupOrientation.Below, prizes)])
        {
            UIGenericInfoPopupContext.Show(request);
            await Wait.UnscaledSeconds(1.5f);
        }
    }

    static async Task ShowAsync(Action show)
    {
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => StatesManager.IsSettled);
        show();
    }
}
