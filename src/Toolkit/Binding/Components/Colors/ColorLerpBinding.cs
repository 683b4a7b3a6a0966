/*
 * Each update stops the running blend, then either starts a routine that moves the colour a step
 * per frame or sets the target at once. SetColor records what was last shown, so a new blend
 * starts from there, even in mid-course.
 */
using System.Collections;
using Engine;

namespace Binding;

/// <summary>Blends its graphic to each new colour in the time that the property gives.</summary>
public class ColorLerpBinding : GraphicBinding<TimedColorProperty>
{
    Color _currentColor;
    Routine? _lerp;
    bool _isInitialized;

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _lerp?.Stop();
    }

    protected override void OnDisable()
    {
        // A blend that is cut short is over.
        if (_lerp is { IsRunning: true } && Get<Graphic>() is { } graphic)
            SetColor(graphic, TypedProperty!.Value);
    }

    protected override void Show(Graphic graphic, TimedColorProperty property)
    {
        _lerp?.Stop();
        // The first value lands at once, since _currentColor holds no shown colour yet.
        if (_isInitialized && property.Duration > 0 && !property.IsInstant && !IsForcedUpdate && SceneObject.IsActive)
            _lerp = Run(LerpRoutine(graphic, property));
        else
            SetColor(graphic, property.Value);
        _isInitialized = true;
    }

    void SetColor(Graphic graphic, Color color)
    {
        graphic.Color = color;
        _currentColor = color;
    }

    IEnumerator LerpRoutine(Graphic graphic, TimedColorProperty property)
    {
        var start = _currentColor;
        var target = property.Value;
        float total = property.Duration;
        for (float remaining = total; remaining > 0; remaining -= Time.Delta)
        {
            // A total of 2 with 0.5 remaining gives 0.75. The loop ends short of 1, so the exact
            // target is set after it.
            SetColor(graphic, Color.Lerp(start, target, (total - remaining) / total));
            yield return null;
        }
        SetColor(graphic, target);
    }
}
