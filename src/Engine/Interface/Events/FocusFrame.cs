namespace Engine;

/// <summary>Frames the control that the keys speak to, while the player uses keys. It stands beside the event system.</summary>
[Requires(typeof(EventSystem))]
public sealed class FocusFrame : Behaviour
{
    const float BeatSeconds = 1.2f;

    [Authored] Sprite? _sprite;
    [Authored] float _margin = 8;
    Image? _frame;
    SceneObject? _around;

    /// <summary>A frame that is stretched around the control.</summary>
    public Sprite? Sprite { get => _sprite; set => _sprite = value; }

    /// <summary>The room between the control and the outer edge of the frame.</summary>
    public float Margin { get => _margin; set => _margin = value; }

    protected internal override void OnLateUpdate()
    {
        var events = Get<EventSystem>()!;
        var around = events.ShowsFocus && events.Selected is { IsActive: true, Transform: RectTransform } selected ? selected : null;
        if (around != _around)
            Move(around);
        if (_around == null || !_frame.IsAlive())
            return;
        var beat = 0.5f - 0.5f * MathF.Cos((float)(Time.UnscaledNow % BeatSeconds) / BeatSeconds * MathF.Tau);
        _frame.Area.Fill(-_margin - 4 * beat);
    }

    void Move(SceneObject? around)
    {
        if (_frame.IsAlive())
            _frame.SceneObject.Destroy();
        _around = around;
        _frame = null;
        if (around == null || _sprite == null)
            return;
        var o = new SceneObject("Focus", around.Transform, typeof(RectTransform), typeof(LayoutElement)) { Layer = around.Layer };
        o.Get<LayoutElement>()!.IgnoresLayout = true;
        o.Transform.MoveToBack();   // words and badges of the control lie over it
        _frame = o.Add<Image>();
        _frame.OverrideSprite = _sprite;   // the control has a new state, and no other content
        _frame.Type = ImageType.Sliced;
        _frame.RaycastTarget = false;
    }
}
