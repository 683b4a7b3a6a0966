using Engine;

namespace Game.Ui;

/// <summary>
/// Lets a picture, a text or a whole group blink, fade or breathe. A group gives way to a picture on the same object, and that to a text.
/// </summary>
public sealed class UIAnimationAlpha : Behaviour
{
    const float CloseEnough = 0.05f;

    public enum AlphaStyle
    {
        Once = 0,

        /// <summary>Jumps back to the beginning.</summary>
        Loop = 1,

        /// <summary>Goes there and back, until it has turned often enough.</summary>
        PinPongWithMaxIterations = 2,

        PinPong = 3,

        /// <summary>Swings up and down around the value with which it began.</summary>
        Sin = 4,
    }

    public enum AlphaTarget
    {
        Image = 0,
        Text = 1,
        AlphaGroup = 2,
    }

    public AlphaStyle Style;
    public float From = 1, To;

    /// <summary>How much of the alpha changes in a second. For <see cref="AlphaStyle.Sin"/> it is an angle in radians.</summary>
    public float Speed = 0.3f;

    /// <summary>Seconds before it begins, and between two times there and back.</summary>
    public float StartDelay, NextLoopDelay;

    /// <summary>The game time until which nothing happens.</summary>
    public double NextDelay;

    public Color DefaultColor = Color.White;

    /// <summary>True shows the beginning at once, also when the start is delayed.</summary>
    public bool ForceResetValue;

    public int PingPongIterationMax = 10;
    public bool IsCompleted;

    AlphaTarget _target;
    Graphic? _graphic;
    CanvasGroup? _group;
    (float From, float To)? _first;
    bool _isReversed, _isStarted, _isForced;
    int _turns;

    public float CurrentAlpha { get; private set; }

    /// <summary>Begins now, and no more by itself when the object is switched on.</summary>
    public void ForcedStart()
    {
        Begin();
        _isForced = true;
    }

    public void Reset()
    {
        _first ??= (From, To);
        (From, To) = _first.Value;
        if (StartDelay <= 0 || ForceResetValue)
            Show(From);
        else
            CurrentAlpha = From;
        _isReversed = false;
        IsCompleted = false;
        NextDelay = Time.Now + StartDelay;
    }

    public void ForcedUpdate()
    {
        if (IsCompleted || Time.Now < NextDelay)
            return;
        if (Style == AlphaStyle.Sin)
        {
            Show(From + (From - To) * 0.5f * (float)Math.Sin(Speed * Time.Now));
            return;
        }
        Step();
        if (Style == AlphaStyle.Once || Math.Abs(CurrentAlpha - To) > CloseEnough)
            return;
        if (Style == AlphaStyle.Loop)
            Show(From);
        else
            Turn();
    }

    void Step()
    {
        var step = Speed * Time.UnscaledDelta;
        Show(Math.Abs(To - CurrentAlpha) <= step ? To : CurrentAlpha + Math.Sign(To - CurrentAlpha) * step);
    }

    void Turn()
    {
        (From, To) = (To, From);
        if (_isReversed)
            NextDelay = Time.Now + NextLoopDelay;
        _isReversed = !_isReversed;
        if (++_turns <= PingPongIterationMax || Style == AlphaStyle.PinPong)
            return;
        _turns = 0;
        IsCompleted = true;
    }

    protected override void OnEnable()
    {
        if (!_isForced)
            Reset();
    }

    protected override void OnStart()
    {
        if (!_isStarted)
            Begin();
    }

    protected override void OnUpdate() => ForcedUpdate();

    void Begin()
    {
        _isStarted = true;
        _group = Get<CanvasGroup>();
        _graphic = Get<Text>() ?? (Graphic?)Get<Image>();
        _target = _graphic switch { Text => AlphaTarget.Text, Image => AlphaTarget.Image, _ => AlphaTarget.AlphaGroup };
        if (_graphic != null)
            DefaultColor = _graphic.Color;
        Reset();
    }

    void Show(float alpha)
    {
        CurrentAlpha = alpha;
        if (_target == AlphaTarget.AlphaGroup)
            _group?.Alpha = alpha;
        else
            _graphic?.Color = DefaultColor.WithAlpha(alpha);
    }
}
