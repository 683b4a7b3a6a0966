namespace Engine;

/// <summary>
/// Says which presses count, so that nobody pays by a press that meant something else. A window that comes by itself hears nobody in its
/// first second. Prices have the mark <see cref="Costly"/>.
/// <para>
/// 1. A price never stands where the button was that leads to it; the row at the lower edge of a window belongs to what is free.
/// </para>
/// <para>
/// 2. It counts presses that begin when it has stood there for half a second, and for two where the player was pressing already.
/// </para>
/// <para>3. Keys go to it only by an arrow.</para>
/// What is free answers at once, but not to the second half of a double click. Who presses once more where he has opened a window does not
/// close it.
/// <para>All times in which a press may still be meant for something else have their name here.</para>
/// </summary>
public sealed class PressRule
{
    /// <summary>Seconds until a player can react to what he did not expect.</summary>
    public const double SecondsToReact = 0.3;

    /// <summary>Seconds until a player has seen what stands there.</summary>
    public const double SecondsToSee = 0.5;

    /// <summary>Seconds until he has seen it in a window that has come by itself, while he was looking at something else.</summary>
    public const double SecondsToSeeUnasked = 1;

    /// <summary>Seconds in which he may press once more what has led here.</summary>
    public const double SecondsToRepeat = 1;

    /// <summary>Seconds until he has stopped pressing what was there before.</summary>
    public const double SecondsToStop = 2;

    /// <summary>Seconds until he has read the result of a level.</summary>
    public const double SecondsToRead = 4;

    const double DoubleClickSeconds = 0.5;
    const double SeriesPause = 0.5;   // the longest one between the presses of somebody who presses on and on

    // Pixels on a screen of 96 dots an inch.
    const float DoubleClickReach = 24;
    const float RepetitionReach = 60;   // so far apart may a thumb come down the second time

    /// <summary>A press of the player that has counted.</summary>
    /// <param name="Control">Nothing when the press went past the interface.</param>
    /// <param name="Place">In pixels of the screen; none for a key.</param>
    public readonly record struct Press(SceneObject? Control, Vector2? Place, double Time);

    Press _last;

    /// <summary>The press that has counted last.</summary>
    public static Press Last => EventSystem.Current?.Rule._last ?? default;

    /// <summary>Whether the last press, also that of Escape, followed right after another one, wherever that was.</summary>
    public static bool IsInSeries => Input.PauseBeforePress < SeriesPause;

    /// <summary>Whether a press that begins now counts for the control that it meets. One that does not is forgotten.</summary>
    internal bool Admits(SceneObject? control, Vector2? place)
    {
        var press = new Press(control, place, Time.UnscaledNow);
        if (Costly.Of(control) == null && IsSecondHalfOfDoubleClick(press))
            return false;
        if (IsTooEarly(press))
        {
            EventDispatch.Send<IEarlyPressHandler, int>(control, 0, static (h, _) => h.OnEarlyPress());
            return false;
        }
        _last = press;
        if (control?.GetInParents<Raycaster>(true) is { } window)
            window.IsUnasked = false;   // who uses something there has seen the window
        return true;
    }

    /// <summary>Whether the press may still be meant for what was there before, and would cost something here or begin a level.</summary>
    bool IsTooEarly(in Press press)
    {
        if (Costly.Of(press.Control) is { } price)
            return price.WasPressedAlready ? !HasStopped(price) : !price.IsReady;
        var isRepetition = press.Place == null || AreNear(press, _last, RepetitionReach);
        return isRepetition && press.Control?.Get<Selectable>() is { IgnoresRepetition: true };
    }

    /// <summary>
    /// Whether the player has pressed once more where he did before a window came. Who leaves several windows by taps at one place beside
    /// them means each of these taps, unless a window has come by itself.
    /// </summary>
    /// <param name="opener">The last press before the window came.</param>
    public static bool IsRepeated(in Press opener, double openedAt, bool isUnasked) => Time.UnscaledNow < openedAt + SecondsToStop
        && AreNear(Last, opener, RepetitionReach) && (isUnasked || Last.Control != opener.Control);

    /// <summary>Whether somebody who was pressing elsewhere has stopped and seen a price. Then Escape may stand for a cross.</summary>
    public static bool HasStopped(Costly price) => !IsInSeries && Time.UnscaledNow >= price.StandsSince + SecondsToStop;

    /// <summary>Notes that the player has gone elsewhere with an arrow: his next press means what is there.</summary>
    internal void Forget() => _last = default;

    /// <summary>Whether the last press lies on a price.</summary>
    internal bool WasPressed(Costly price) => _last.Place is { } place ? price.Contains(place) : _last.Control == price.SceneObject;

    bool IsSecondHalfOfDoubleClick(in Press press)
    {
        if (_last.Control is null || _last.Control == press.Control || press.Time - _last.Time > DoubleClickSeconds)
            return false;
        return press.Place == _last.Place || AreNear(press, _last, DoubleClickReach);
    }

    /// <param name="reach">Pixels on a screen of 96 dots an inch.</param>
    static bool AreNear(in Press a, in Press b, float reach) =>
        a.Place is { } one && b.Place is { } other && Vector2.Distance(one, other) < reach * Screen.Dpi / 96;
}
