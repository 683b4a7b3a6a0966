namespace Varnholt.Tools;

/// <summary>The usual places in the order of the interface; any number between them is as good.</summary>
public enum SortingOrders
{
    HUD = -10,
    Preload = 0,
    Modal = 50,
    Overlay = 100,
}
