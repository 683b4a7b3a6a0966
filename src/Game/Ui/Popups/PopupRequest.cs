using Engine;
using Game.Progression;

namespace Game.Ui;

public enum PopupStyle
{
    /// <summary>A box that stays until the player taps beside it.</summary>
    Info = 0,

    /// <summary>A few words that go with the next touch.</summary>
    Hint = 1,
}

/// <summary>Where the popup lies, seen from what it points at.</summary>
public enum PopupOrientation
{
    Below = 0,
    Above = 1,
}

/// <summary>A bubble that explains something on the screen.</summary>
/// <param name="ScreenPivot">The place at which the bubble points, in pixels.</param>
/// <param name="Text">The title of an info, or the words of a hint.</param>
/// <param name="Content">An object to show in the info. Without <paramref name="OnRelease"/> it is destroyed afterwards.</param>
/// <param name="OnRelease">Called once, when the popup is gone.</param>
public readonly record struct PopupRequest(Vector3 ScreenPivot, PopupStyle Style, PopupOrientation Orientation, string Text,
    RectTransform? Content, IReadOnlyList<RewardAmount.ResolvedReward>? Rewards, Action? OnRelease)
{
    public static PopupRequest CreateInfo(Vector3 pivot, PopupOrientation orientation, string title, RectTransform? content,
        Action? onRelease = null) =>
        new(pivot, PopupStyle.Info, orientation, title, content, null, onRelease);

    public static PopupRequest CreateTextHint(Vector3 pivot, PopupOrientation orientation, string text, Action? onRelease = null) =>
        new(pivot, PopupStyle.Hint, orientation, text, null, null, onRelease);

    public static PopupRequest CreateRewardDetails(Vector3 pivot, PopupOrientation orientation,
        IReadOnlyList<RewardAmount.ResolvedReward> rewards, Action? onRelease = null) =>
        new(pivot, PopupStyle.Hint, orientation, "", null, rewards, onRelease);
}
