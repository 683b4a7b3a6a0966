using Engine;
using Game.World;

namespace Game.Tutorial;

/// <summary>
/// The light between the darkness and the thing that the player is asked to tap. Whoever taps beside it is answered: the light gathers
/// around the thing once.
/// </summary>
public sealed class TutorialLight : Behaviour
{
    const int BehindEverything = -1000;
    static readonly int _nudge = Animator.Hash("Nudge");

    [Authored] RectTransform _onInterface = null!;
    [Authored] Camera _camera = null!;   // draws the light on the interface
    [Authored] SceneObject _inRoom = null!;

    Transform? _target;
    Canvas? _targetCanvas;
    int _presses;   // of the player, when the light last looked

    internal void Show(Transform? target)
    {
        _target = target;
        _targetCanvas = target?.SceneObject.GetInParents<Canvas>(includeInactive: true)?.Root;
        Enabled = target != null;
    }

    protected override void OnWake()
    {
        foreach (var part in _inRoom.GetAllInChildren<Transform>(includeInactive: true))
            part.SceneObject.Layer = HighlightLayers.GetLayer(HighlightKind.World);
        foreach (var part in _inRoom.GetAllInChildren<Drawable>(includeInactive: true))
            part.SortingOrder = BehindEverything;
        Enabled = false;
    }

    protected override void OnDisable() => Light(null);

    /// <summary>
    /// Follows the target when everything stands where it will be drawn. Without the darkness there is nothing to light up.
    /// </summary>
    protected override void OnLateUpdate()
    {
        if (!_target.IsAlive() || !HighlightLayers.IsLit(_target.SceneObject.Layer))
        {
            Light(null);
            return;
        }
        var light = _target is RectTransform && _targetCanvas != null ? _onInterface.SceneObject : _inRoom;
        Light(light);
        if (light == _inRoom)
            light.Transform.Position = _target.Position;
        else
            Cover((RectTransform)_target, _targetCanvas!);
        if (_presses != Input.PressCount)
            light.Get<Animator>()?.SetTrigger(_nudge);
        _presses = Input.PressCount;
    }

    /// <summary>Shows one of the two lights, or none.</summary>
    void Light(SceneObject? light)
    {
        if (light is { ActiveSelf: false })
            _presses = Input.PressCount;
        _onInterface.SceneObject.SetActive(light == _onInterface.SceneObject);
        _camera.SceneObject.SetActive(light == _onInterface.SceneObject);
        _inRoom.SetActive(light == _inRoom);
    }

    /// <summary>Lays the light on the interface over the target.</summary>
    void Cover(RectTransform target, Canvas canvas)
    {
        var center = target.ToWorldPoint(new(target.Rect.Center, 0));
        if (canvas.ViewCamera is { } seen)
            center = _camera.ViewportToWorld(seen.WorldToViewport(center));
        _onInterface.Position = center with { Z = _onInterface.Position.Z };
        var own = _onInterface.WorldScale;
        var scale = target.WorldScale;
        _onInterface.SetSize(target.Rect.Size * new Vector2(scale.X / own.X, scale.Y / own.Y));
    }
}
