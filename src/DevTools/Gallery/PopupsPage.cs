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
        CoreHub.States.Open<CustomDialogState>(new CustomDialogState.DialogData("Start this level again? It costs a heart.",
            [new(true, "NO", true, null), new(false, "YES", true, null)], pauseGame: true));
    }).Forget();

    /// <summary>Shows a popup in the middle and in two corners, one after the other.</summary>
    [DrawnAs("gallery/popups")]
    static void ShowPopups() => ShowAsync(static () => ShowOneByOne().Forget()).Forget();

    static async Task ShowOneByOne()
    {
        var rewards = Assets.Load<RewardsDB>("built/databases/rewards")!;
        rewards.Initialize();
        RewardAmount.ResolvedReward[] prizes = [Resolve("Soft", 50), Resolve("Hard", 5)];
        var middle = new Vector3(Screen.Width / 2f, Screen.Height / 2f, 0);
        var topRight = new Vector3(Screen.Width - 60, Screen.Height - 100, 0);
        PopupRequest[] requests =
        [
            PopupRequest.CreateTextHint(middle, PopupOrientation.Above, "A few words about something"),
            PopupRequest.CreateTextHint(new(60, 100, 0), PopupOrientation.Above, "In the corner the bubble stays on the screen"),
            PopupRequest.CreateRewardDetails(topRight, PopupOrientation.Below, prizes),
        ];
        foreach (var request in requests)
        {
            UIGenericInfoPopupContext.Show(request);
            await Wait.UnscaledSeconds(1.5f);
        }

        RewardAmount.ResolvedReward Resolve(string alias, int amount) =>
            new RewardAmount(rewards.GetByAlias(alias), new(amount, amount)).Resolve();
    }

    static async Task ShowAsync(Action show)
    {
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => StatesManager.IsSettled);
        show();
    }
}
