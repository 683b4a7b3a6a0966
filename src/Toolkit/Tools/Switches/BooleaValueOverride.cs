namespace Varnholt.Tools;

/// <summary>What one setter is forced to, whatever the shared value is.</summary>
public enum BooleaValueOverride
{
    None = 0,
    True = 1,
    False = 2,
}
