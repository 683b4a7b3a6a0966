using System.Collections;
using Core.Bindings.Components;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>Fades its group and its graphic at an even speed to the property's opacity, and tells the property when it is there.</summary>
public class AlphaFadeBinding : BaseBinding<AlphaFadeProperty>
{
    CanvasGroup? _group;
    Graphic? _graphic;
    Routine? _fade;
    float _currentAlpha;

    protected override void OnWake()
    {
        _group = Get<CanvasGroup>();
        _graphic = Get<Graphic>();
        base.OnWake();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _fade?.Stop();
    }

    /// <summary>Goes on with a fade that was cut short by switching the object off.</summary>
    protected override void OnEnable()
    {
        if (TypedProperty is { } property && property.Value != _currentAlpha && _fade is not { IsRunning: true })
            Refresh(false);
    }

    public override void Refresh(bool instant)
    {
        if (IsDestroyed || TypedProperty is not { } property)
            return;
        _fade?.Stop();
        if (property.FadeTime == 0 || property.Force)
        {
            SetAlpha(property.Value);
        }
        else if (!SceneObject.IsActive || IsForcedUpdate)
        {
            SetAlpha(property.Value);
            property.Finish();   // nobody can see it fade, but somebody may wait for it
        }
        else
        {
            _fade = Run(FadeRoutine(property));
        }
    }

    protected override void OnValueUpdated(bool instant) => SetAlpha(TypedProperty!.Value);

    void SetAlpha(float alpha)
    {
        if (_group != null)
            _group.Alpha = alpha;
        _graphic?.SetAlpha(alpha);
        _currentAlpha = alpha;
    }

    IEnumerator FadeRoutine(AlphaFadeProperty property)
    {
        float target = property.Value;
        float way = _currentAlpha > target ? 1 : -1;
        float remaining = Math.Abs(target - _currentAlpha);
        while (remaining > 0)
        {
            SetAlpha(target + remaining * way);
            remaining = property.FadeTime == 0 ? 0 : remaining - Time.Delta / property.FadeTime;
            yield return null;
        }
        SetAlpha(target);
        property.Finish();
    }
}
