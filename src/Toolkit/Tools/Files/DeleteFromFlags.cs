namespace Varnholt.Tools;

/// <summary>What to delete out of a folder.</summary>
[Flags]
public enum DeleteFromFlags
{
    None = 0,
    DeleteFiles = 1,
    DeleteDirectories = 2,
    All = -1,
}
