namespace Engine;

/// <summary>
/// Says who may answer a press, and when, so that nobody pays by accident. It is asked before any control hears of the press, whether
/// that comes from a finger, the mouse, Enter or a controller.
/// <para>
/// What costs something, and is marked as <see cref="Costly"/>, lights up for a second when it appears, and answers when it is bright: by
/// then the player has seen it. Presses in quick succession belong together. They are meant for what got the first of them, and they pay
/// only once. Everything else answers at once.
/// </para>
/// </summary>
public sealed class PressRule
{
    /// <summary>
    /// Seconds that players need to notice what has come: a price that stands there uncovered, unmoved and unchanged, or a window that has
    /// opened by itself.
    /// </summary>
    public const double SecondsToSee = 1.2;

    /// <summary>Seconds that players need to notice a price in a window that has opened while they wanted something else.</summary>
    const double SecondsToSeeSurprise = 2;

    /// <summary>Seconds until something answers that takes only time: players know it well, and want to begin.</summary>
    const double SecondsToSeeStart = 1;

    /// <summary>
    /// Seconds until a player can have pressed something because he saw it. Earlier presses were meant for what was there before.
    /// </summary>
    const double SecondsToReact = 0.6;

    /// <summary>The longest pause in seconds between two presses that belong together, and the one where money is at stake.</summary>
    const double Pause = 0.6, PauseOverMoney = 1.3;

    /// <summary>
    /// The pause in seconds where nobody expects a price: in a window that has opened by itself, or in the place of something that the
    /// player has just paid, for some press again to be sure that it counted.
    /// </summary>
    const double PauseOverSurprise = 2.5;

    /// <summary>
    /// Seconds after which somebody who presses on and on gets an answer from what has come there meanwhile, and the longer time of what he
    /// begins by it, such as a level. Money is never taken before he has paused.
    /// </summary>
    const double LongestSeries = 1.2, LongestSeriesOverStart = 3;

    /// <summary>Seconds in which a control may still change because of what the player has just chosen elsewhere in its window.</summary>
    const double ChoiceSeconds = 1;

    /// <summary>How far presses at one place may lie apart: pixels on a screen of 96 dots an inch.</summary>
    const float Reach = 24;

    readonly EventSystem _system;

    // The last press, and the series to which it belongs.
    Vector2? _place;   // on the screen, in pixels; none when it was a key
    bool _hasPaid;
    double _lastPress = double.NegativeInfinity, _lastAnswer = double.NegativeInfinity;
    SceneObject? _owner;      // what the series is meant for; nothing stands for the world, and for what has gone
    SceneObject? _answered;   // the control that has answered last

    internal PressRule(EventSystem system) => _system = system;

    /// <summary>Notes a press, and says whether the control that it has met may answer.</summary>
    /// <param name="control">Nothing when the press went past the interface.</param>
    /// <param name="place">In pixels of the screen; none for a key.</param>
    internal bool Admits(SceneObject? control, Vector2? place)
    {
        var now = Time.UnscaledNow;
        var price = Costly.Of(control);
        var goesOn = IsSamePlace(place, price) && now - _lastPress < (_hasPaid ? PauseOverSurprise : PauseOver(price));
        var isAdmitted = price != null ? now >= AnswersAt(price) : !goesOn || !BelongsToAnother(control);
        if (!goesOn)
        {
            _hasPaid = false;
            _owner = price != null && now - price.StandsSince < SecondsToReact ? null : control;
        }
        if (isAdmitted)
        {
            // A free chest in the place of a paid one is taken on purpose, not pressed to be sure of the purchase.
            _hasPaid = price != null || (_hasPaid && control?.Get<Costly>() == null);
            _owner = control;
            _answered = control;
            _lastAnswer = now;
        }
        _lastPress = now;
        _place = place;
        if (!isAdmitted && price != null)
            EventDispatch.Send<IEarlyPressHandler, int>(control, 0, static (h, _) => h.OnEarlyPress());
        return isAdmitted;
    }

    /// <summary>Begins a new series: the player has gone elsewhere with an arrow key.</summary>
    internal void EndSeriesOfKeys()
    {
        if (_place == null)
            _lastPress = double.NegativeInfinity;
    }

    /// <summary>When something that costs something answers, if nobody presses it before.</summary>
    internal double AnswersAt(Costly price)
    {
        var seen = price.StandsSince + SecondsToNotice(price);
        if (!WasLastPressOn(price))
            return seen;
        if (_owner == price.SceneObject && !_hasPaid)
            return seen;
        if (price.Takes == Costly.Cost.Money && (_hasPaid || price.ComesUnasked) && _answered != price.SceneObject)
            return Math.Max(seen, _lastPress + PauseOverSurprise);
        if (_hasPaid || price.Takes == Costly.Cost.Money)
            return Math.Max(seen, _lastPress + PauseOverMoney);
        return Math.Max(seen, Math.Min(_lastPress + Pause, price.StandsSince + LongestSeriesOverStart));
    }

    /// <summary>Whether a control looks different because the player has just chosen something elsewhere in its window.</summary>
    internal bool HasChosen(Costly price) => Time.UnscaledNow - _lastAnswer < ChoiceSeconds
        && !WasLastPressOn(price)
        && _answered.IsAlive()
        && _answered.GetInParents<Raycaster>(true) == price.GetInParents<Raycaster>(true);

    static double SecondsToNotice(Costly price) => price switch
    {
        { Takes: Costly.Cost.Time } => SecondsToSeeStart,
        { ComesUnasked: true } => SecondsToSeeSurprise,
        _ => SecondsToSee,
    };

    static double PauseOver(Costly? price) => price switch
    {
        { Takes: Costly.Cost.Money, ComesUnasked: true } => PauseOverSurprise,
        { Takes: Costly.Cost.Money } => PauseOverMoney,
        _ => Pause,
    };

    bool BelongsToAnother(SceneObject? control) => _owner is not null && _owner != control
        && Time.UnscaledNow - _lastPress < Pause && Time.UnscaledNow - _lastAnswer < LongestSeries;

    bool IsSamePlace(Vector2? place, Costly? price)
    {
        if (place is not { } now || _place is not { } before)
            return place == _place;
        return Vector2.Distance(now, before) < Reach * Screen.Dpi / 96 || price?.Contains(before) == true;
    }

    bool WasLastPressOn(Costly price) => _place is { } place ? price.Contains(place) : _system.Selected == price.SceneObject;
}
