namespace Varnholt.Tools;

/// <summary>Which check results a log group writes.</summary>
public enum CheckLevel : byte
{
    Any = 0,
    Success = 1,
    Fail = 2,
    Silence = 3,
}
