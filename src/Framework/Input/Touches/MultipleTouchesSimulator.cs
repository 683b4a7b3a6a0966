using System.Threading;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// Lets developers try gestures of several fingers with a mouse. While a key is held, clicks mark the places of the fingers. When it is let
/// go, all of them touch the screen at once and leave it one by one. Players never meet this.
/// </summary>
public sealed class MultipleTouchesSimulator : Behaviour, IPointerClickHandler
{
    /// <summary>A finger that will touch the screen.</summary>
    public sealed record CapturedPointerEventData(int Id, Vector2 PressPosition, TouchView? ViewInstance);

    const int FirstFinger = 1000;   // real fingers have lower numbers

    [Authored] SceneObject? _overlay;
    [Authored] TouchView? _viewTemplate;
    [Authored] Graphic? _surface;
    readonly List<CapturedPointerEventData> _capturedEvents = [];
    MultipleTouchesSimulatorConfig _config = new();
    CancellationTokenSource? _playback;
    Key _startKey, _stopKey;

    public bool IsCapturingEvents => _surface is { RaycastTarget: true };

    public void StartEventsCapture()
    {
        if (IsCapturingEvents)
            return;
        CancelPlayback();
        Clear();
        Capture(true);
    }

    public void StopEventsCapture()
    {
        if (!IsCapturingEvents)
            return;
        Capture(false);
        _playback = new();
        SimulateQueuedTouches(_playback.Token).Forget();
    }

    /// <summary>Marks the place of a finger. The right button takes all marks away.</summary>
    public void OnPointerClick(PointerEvent e)
    {
        e.Use();
        if (e.PointerId == PointerEvent.MouseRight)
        {
            Clear();
            return;
        }
        var id = _capturedEvents.Count + 1;
        var view = _viewTemplate.IsAlive() ? _viewTemplate.SceneObject.Copy(Transform).Get<TouchView>() : null;
        view?.SetData(id, e.Position);
        _capturedEvents.Add(new(id, e.Position, view));
    }

    protected override void OnWake()
    {
        if (!App.IsDevelopment)
        {
            SceneObject.Destroy();
            return;
        }
        _config = PreferencesConfig.Load<MultipleTouchesSimulatorConfig>() ?? _config;
        _startKey = KeyOf(_config.StartCaptureHotkey);
        _stopKey = KeyOf(_config.StopCaptureHotkey);
        Capture(false);
    }

    protected override void OnUpdate()
    {
        if (Input.WasPressed(_startKey))
            StartEventsCapture();
        if (Input.WasReleased(_stopKey))
            StopEventsCapture();
    }

    protected override void OnDisable() => CancelPlayback();

    async Task SimulateQueuedTouches(CancellationToken token)
    {
        await SkipFrames(_config.RandomFramesBeforeTouches, token);
        foreach (var captured in _capturedEvents)
            SimulateTouch(captured, DeviceEventKind.TouchDown);
        while (_capturedEvents.Count > 0)
        {
            await SkipFrames(_config.RandomFramesBetweenTouches, token);
            SimulateTouch(_capturedEvents[0], DeviceEventKind.TouchUp);
            RemoveAt(0);
        }
    }

    static Task SkipFrames(Vector2 range, CancellationToken token) =>
        Wait.Frames(RandomTools.RandomInt((int)range.X, (int)range.Y), token);

    static void SimulateTouch(CapturedPointerEventData captured, DeviceEventKind kind) =>
        DeviceEvents.Add(new(kind) { Code = FirstFinger + captured.Id, Position = captured.PressPosition });

    static Key KeyOf(string path) => Input.TryParseKey(path[(path.LastIndexOf('/') + 1)..], out var key) ? key : Key.F10;

    void Capture(bool on)
    {
        if (_surface.IsAlive())
            _surface.RaycastTarget = on;
        if (_overlay.IsAlive())
            _overlay.SetActive(on);
    }

    void Clear()
    {
        for (var i = _capturedEvents.Count - 1; i >= 0; i--)
            RemoveAt(i);
    }

    void RemoveAt(int index)
    {
        _capturedEvents[index].ViewInstance?.SceneObject.Destroy();
        _capturedEvents.RemoveAt(index);
    }

    /// <summary>Ends the gesture that is being played. Fingers that are on the screen leave it.</summary>
    void CancelPlayback()
    {
        if (_playback == null)
            return;
        _playback.Cancel();
        _playback = null;
        foreach (var captured in _capturedEvents)
            SimulateTouch(captured, DeviceEventKind.TouchUp);
    }
}

/// <summary>Marks the place of a finger with its number.</summary>
public sealed class TouchView : Behaviour
{
    [Authored] Text? _label;

    public void SetData(int id, Vector2 position)
    {
        Transform.Position = new(position, Transform.Position.Z);
        if (_label.IsAlive())
            _label.Content = StringTools.IntToString(id);
    }
}
