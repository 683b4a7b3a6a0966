using System.Threading;
using Engine;
using Services;
using Services.Analytics;
using Services.Network;
using Varnholt.AppModules.Settings.Application;

namespace Game.Ui;

/// <summary>Asks the player whether the maker of the game may learn how he plays. A "no" costs him nothing.</summary>
public static class ConsentForm
{
    const int Yes = 0, No = 1, ReadMore = 2;

    /// <summary>True when there is a server that would learn how the player plays.</summary>
    public static bool IsOffered =>
        NetworkSessionSettings.UsualServerAddress != "" && AnalyticsSettings.Instance is { Network: not AnalyticsNetworkEnum.None };

    /// <summary>True while the player has not been asked yet.</summary>
    public static bool IsRequired => IsOffered && UserConsent.Analytics == ConsentAnswer.None;

    /// <summary>Ends with the player's answer, or when something else has taken the place of the question.</summary>
    public static async Task AskAsync(CancellationToken token = default)
    {
        var question = LocKeys.Common.CorePrivacyAsk.Localize();
        string[] answers = [LocKeys.Common.Yes.Localize(), LocKeys.Common.No.Localize(), LocKeys.Common.CorePrivacyW.Localize()];
        var answer = ReadMore;
        while (answer == ReadMore)
        {
            answer = await Dialogs.AskAsync(question, answers, showCloseButton: false, token: token);
            if (answer == ReadMore)
                App.OpenAddress(ApplicationSettings.Instance?.Policy?.PrivacyPolicyLink ?? "");
        }
        if (answer is Yes or No)
            UserConsent.Answer(answer == Yes);
    }
}
