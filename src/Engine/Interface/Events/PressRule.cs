namespace Engine;

/// <summary>
/// Says which presses count, so that nothing is closed, begun or paid before the player has seen it.
/// <para>
/// 1. A window that comes by itself hears nobody in its first second, and nobody who taps beside it in its first two. One with which
/// something ends for good stays open for four, unless the player uses something in it.
/// </para>
/// <para>
/// 2. Who presses once more, at the same place or the same key, means what was there before. Another control does not hear the second half
/// of a double click; one that leads away again, as a cross does, ignores repetition for longer.
/// </para>
/// <para>
/// 3. A price, marked <see cref="Costly"/>, hears presses that begin when it has stood there for half a second, and for two where the
/// player was pressing already. It never stands where the button was that leads to it, and keys go to it only by an arrow.
/// </para>
/// </summary>
public sealed class PressRule
{
    /// <summary>Seconds until a player can react to what he did not expect.</summary>
    public const double SecondsToReact = 0.3;

    /// <summary>Seconds until a player has seen what stands there.</summary>
    public const double SecondsToSee = 0.5;

    /// <summary>Seconds until he has seen it in a window that has come by itself, while he was looking at something else.</summary>
    public const double SecondsToSeeUnasked = 1;

    /// <summary>Seconds until he has stopped pressing what was there before.</summary>
    public const double SecondsToStop = 2;

    /// <summary>Seconds until he has read a window with which something ends for good, such as a season.</summary>
    public const double SecondsToRead = 4;

    const double SecondsToRepeat = 1.4;   // for which a control that leads away ignores repetition
    const double SeriesPause = 0.5;   // the longest one in a double click, and between the presses of somebody who presses on and on

    // Pixels on a screen of 96 dots an inch.
    const float DoubleClickReach = 24;
    const float RepetitionReach = 60;   // so far apart may a thumb come down the second time

    /// <param name="Place">In pixels of the screen; none for a key.</param>
    readonly record struct Press(SceneObject? Control, Vector2? Place, double Time);

    Press _last;         // the last one that a control has heard
    Vector2? _pressed;   // where the player has pressed since, whether he was heard or not

    /// <summary>Whether the last press, also that of Escape, followed right after another one, wherever that was.</summary>
    public static bool IsInSeries => Input.PauseBeforePress < SeriesPause;

    /// <summary>Whether a press that begins now counts for the control that it meets. One that does not is forgotten.</summary>
    internal bool Admits(SceneObject? control, Vector2? place)
    {
        var press = new Press(control, place, Time.UnscaledNow);
        if (control != null)
        {
            if (Costly.Of(control) is { } price ? IsTooEarly(price) : IsRepetition(press))
            {
                EventDispatch.Send<IEarlyPressHandler, int>(control, 0, static (h, _) => h.OnEarlyPress());
                return false;
            }
            _last = press;
        }
        _pressed = place;
        return true;
    }

    static bool IsTooEarly(Costly price) => !price.IsReady || (price.WasPressedAlready && IsInSeries);

    /// <summary>Whether the press is the last one once more, which meant another control.</summary>
    bool IsRepetition(in Press press)
    {
        if (_last.Control == null || _last.Control == press.Control)
            return false;
        var (seconds, reach) = press.Control?.Get<Selectable>() is { IgnoresRepetition: true }
            ? (SecondsToRepeat, RepetitionReach)
            : (SeriesPause, DoubleClickReach);
        return press.Time - _last.Time <= seconds && AreNear(press.Place, _last.Place, reach * Screen.Dpi / 96);
    }

    static bool AreNear(Vector2? a, Vector2? b, float reach) =>
        a == b || (a is { } one && b is { } other && Vector2.Distance(one, other) < reach);

    /// <summary>Whether somebody who was pressing elsewhere has stopped and seen a price. Then Escape may stand for a cross.</summary>
    public static bool HasStopped(Costly price) => !IsInSeries && Time.UnscaledNow >= price.StandsSince + SecondsToStop;

    /// <summary>
    /// Leaves out the seconds in which a window was open, but could not be seen yet. Who presses once more then still means what has
    /// opened it.
    /// </summary>
    public static void LeaveOut(double seconds)
    {
        if (EventSystem.Current?.Rule is { } rule)
            rule._last = rule._last with { Time = Math.Min(rule._last.Time + seconds, Time.UnscaledNow) };
    }

    /// <summary>Notes that the player has gone elsewhere with an arrow: his next press means what is there.</summary>
    internal void Forget()
    {
        _last = default;
        _pressed = null;
    }

    /// <summary>Whether the player has pressed last where a price is now.</summary>
    internal bool WasPressed(Costly price) => _pressed is { } place ? price.Contains(place) : _last.Control == price.SceneObject;
}
