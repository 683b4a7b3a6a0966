/*
 * Sets the width or height of its rectangle to the strip between one screen edge and the safe
 * area, on waking and whenever the safe zone changes.
 */
using Engine;

namespace SVCore;

/// <summary>Takes the room in a layout that is covered at one side of the screen, for example by a camera.</summary>
public sealed class SafeAreaSpacer : Behaviour
{
    public enum Side
    {
        Disabled = -1,
        Left = 0,
        Right = 1,
        Top = 2,
        Bottom = 3,
    }

    public Side Mode = Side.Disabled;

    public void Recalculate()
    {
        if (Mode == Side.Disabled || Transform is not RectTransform area)
            return;
        var safe = Screen.SafeArea;
        var pixels = Mode switch
        {
            Side.Left => safe.X,
            Side.Right => Screen.Width - safe.XMax,
            Side.Top => Screen.Height - safe.YMax,
            _ => safe.Y,
        };
        // Screen pixels become canvas units: 90 covered pixels at a scale factor of 1.5 give a
        // size of 60. Without a canvas above it, the pixels are taken as they are.
        var size = pixels / (GetInParents<Canvas>(includeInactive: true)?.ScaleFactor ?? 1);
        area.SizeDelta = Mode is Side.Left or Side.Right ? area.SizeDelta with { X = size } : area.SizeDelta with { Y = size };
        LayoutRebuild.Mark(area);
    }

    protected override void OnWake()
    {
        Recalculate();
        CoreHub.Events.OnScreenSafeZoneChanged.AddListener(this, Recalculate);
    }
}
