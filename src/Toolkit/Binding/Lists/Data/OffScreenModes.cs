namespace Binding;

/// <summary>How an element of a list lies to the visible window.</summary>
[Flags]
public enum OffScreenModes
{
    /// <summary>The element lies wholly inside.</summary>
    OnScreen = 0,
    HiddenByMinBorder = 1,
    IntersectBorder = 2,
    HiddenByMaxBorder = 4,
    HiddenCenterByMaxBorder = 8,
    HiddenCenterByMinBorder = 16,

    /// <summary>The element sticks out, but begins no further away than the margin of the scope.</summary>
    AlmostOnScreen = 32,
}
