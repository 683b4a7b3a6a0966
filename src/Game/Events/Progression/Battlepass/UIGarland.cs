using System.Linq;
using Engine;
using Game.Ui;

namespace Game.Events;

/// <summary>
/// A string of lamps, which light up from the left. Lamps that are on blink one after the other. Every lamp is a picture with a light
/// below it, which an <see cref="UIAnimationAlpha"/> lets blink.
/// </summary>
public sealed class UIGarland : Behaviour
{
    const float HighlightNextLoopDelay = 3, StartDelayMultiplier = 0.15f;   // seconds

    [Authored] Sprite _lampOff = null!, _lampOn = null!;
    UIAnimationAlpha[]? _garlandHighlight;
    Image[] _garland = [];
    int _turnedOn;

    public void TurnAllOff()
    {
        FindLamps();
        _turnedOn = 0;
        foreach (var lamp in _garland)
            lamp.Sprite = _lampOff;
    }

    /// <summary>Lights the lamps up to a place in the world. Lamps behind it that are on stay on.</summary>
    public void TurnOnTill(float worldX)
    {
        FindLamps();
        var before = _turnedOn;
        while (_turnedOn < _garland.Length && _garland[_turnedOn].Transform.Position.X < worldX)
            _garland[_turnedOn++].Sprite = _lampOn;
        if (_turnedOn > before)
            StartHighlightAnimation();
    }

    public void StartHighlightAnimation()
    {
        for (var i = 0; i < FindLamps().Length; i++)
        {
            var light = _garlandHighlight![i];
            light.Style = UIAnimationAlpha.AlphaStyle.PinPong;
            light.StartDelay = i * StartDelayMultiplier;
            light.NextLoopDelay = HighlightNextLoopDelay;
            light.SceneObject.SetActive(i < _turnedOn);
            light.Reset();
        }
    }

    protected override void OnEnable() => StartHighlightAnimation();

    UIAnimationAlpha[] FindLamps()
    {
        if (_garlandHighlight != null)
            return _garlandHighlight;
        _garlandHighlight = [.. GetAllInChildren<UIAnimationAlpha>(includeInactive: true)];
        _garland = [.. _garlandHighlight.Select(static light => light.Transform.Parent!.Get<Image>()!)];
        return _garlandHighlight;
    }
}
