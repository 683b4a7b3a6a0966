namespace Engine;

/// <summary>
/// Says which presses count, so that nobody pays by a press that meant something else. Prices have the mark <see cref="Costly"/>.
/// <para>
/// 1. A price never stands where the button was that leads to it; the row at the lower edge of a window belongs to what is free.
/// </para>
/// <para>
/// 2. It counts presses that begin when it has stood there for half a second: for one second if its window has come by itself, and for two
/// where the player was pressing already.
/// </para>
/// <para>3. Keys go to it only by an arrow.</para>
/// What is free answers at once, but not to the second half of a double click.
/// </summary>
public sealed class PressRule
{
    /// <summary>Seconds until a player has seen what stands there.</summary>
    public const double SecondsToSee = 0.5;

    /// <summary>Seconds until he has seen it in a window that has come by itself, while he was looking at something else.</summary>
    public const double SecondsToSeeUnasked = 1;

    /// <summary>Seconds until he has stopped pressing what was there before.</summary>
    public const double SecondsToStop = 2;

    const double DoubleClickSeconds = 0.5;
    const float DoubleClickReach = 24;   // pixels on a screen of 96 dots an inch

    /// <param name="Control">Nothing when the press went past the interface.</param>
    /// <param name="Place">In pixels of the screen; none for a key.</param>
    readonly record struct Press(SceneObject? Control, Vector2? Place, double Time);

    Press _last;

    /// <summary>Whether a press that begins now counts for the control that it meets. One that does not is forgotten.</summary>
    internal bool Admits(SceneObject? control, Vector2? place)
    {
        var press = new Press(control, place, Time.UnscaledNow);
        if (Costly.Of(control) is not { } price)
        {
            if (IsSecondHalfOfDoubleClick(press))
                return false;
        }
        else if (price.WasPressedAlready ? !HasStopped(price) : !price.IsReady)
        {
            EventDispatch.Send<IEarlyPressHandler, int>(control, 0, static (h, _) => h.OnEarlyPress());
            return false;
        }
        _last = press;
        if (control?.GetInParents<Raycaster>(true) is { } window)
            window.IsUnasked = false;   // who uses something there has seen the window
        return true;
    }

    /// <summary>Whether somebody who was pressing elsewhere has stopped and seen a price. Then Escape may stand for a cross.</summary>
    public static bool HasStopped(Costly price) => !Input.IsPressInSeries && Time.UnscaledNow >= price.StandsSince + SecondsToStop;

    /// <summary>Notes that the player has gone elsewhere with an arrow: his next press means what is there.</summary>
    internal void Forget() => _last = default;

    /// <summary>Whether the last press lies on a price.</summary>
    internal bool WasPressed(Costly price) => _last.Place is { } place ? price.Contains(place) : _last.Control == price.SceneObject;

    bool IsSecondHalfOfDoubleClick(in Press press)
    {
        if (_last.Control is null || _last.Control == press.Control || press.Time - _last.Time > DoubleClickSeconds)
            return false;
        if (press.Place is { } now && _last.Place is { } before)
            return Vector2.Distance(now, before) < DoubleClickReach * Screen.Dpi / 96;
        return press.Place == _last.Place;
    }
}
