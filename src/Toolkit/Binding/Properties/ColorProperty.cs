using Binding.Base;
using Engine;

namespace Binding;

/// <summary>A colour, transparent black at first. Every difference counts, however small.</summary>
public class ColorProperty(Color startValue = default) : Property<Color>(startValue)
{
    public override void SetValue(Color value, bool instant)
    {
        if (StoredValue.ToVector() != value.ToVector())
            SetValueAndMarkDirty(value, instant);
    }
}

public static class ColorPropertyColorSetters
{
    public static void SetAlpha(this ColorProperty property, float alpha) => property.Value = property.Value.WithAlpha(alpha);

    /// <summary>Sets the colour and keeps the present alpha.</summary>
    public static void SetColorOnly(this ColorProperty property, Color color) =>
        property.Value = color.WithAlpha(property.Value.A);

    public static void SetOpaqueColor(this ColorProperty property, Color color) => property.Value = color.WithAlpha(1);
}

/// <summary>A colour to which the view blends.</summary>
public class TimedColorProperty : ColorProperty
{
    public TimedColorProperty(float duration = 1) => Duration = duration;

    public TimedColorProperty(Color startValue, float duration) : base(startValue) => Duration = duration;

    /// <summary>Seconds that the blend takes.</summary>
    public float Duration { get; set; }

    /// <summary>Whether the next value is shown without a blend.</summary>
    public bool IsInstant { get; set; }

    public void SetInstant(Color color)
    {
        IsInstant = true;
        try
        {
            Value = color;
        }
        finally
        {
            IsInstant = false;
        }
    }
}
