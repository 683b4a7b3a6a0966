namespace Binding;

/// <summary>
/// A number that a view both shows and reports, such as how far a list is scrolled: plain writes come from the view,
/// those of <see cref="SetInstant"/> move it.
/// </summary>
public class InstantFloatProperty : FloatProperty
{
    public bool IsInstant { get; set; }

    public void SetInstant(float value)
    {
        IsInstant = true;
        try
        {
            Value = value;
        }
        finally
        {
            IsInstant = false;
        }
    }
}
