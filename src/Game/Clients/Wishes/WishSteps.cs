namespace Game.Clients;

// All that a guest can want but an order. A name with an arrow in front leads to a place, one with an arrow behind it away from
// there; what stands between question marks is decided without the player. Services of the player are not auxiliary.

/// <summary>The guest goes to the desk at the beginning of his visit.</summary>
public sealed class EnterReceptionWishStep() : WishStep("->InReception");

/// <summary>The guest goes to the desk again to pay.</summary>
public sealed class ReceptionWishStep() : WishStep("->InReception");

public sealed class TableRequestWishStep() : WishStep("?Table?", isAuxiliary: false);

public sealed class ReceptionLeaveWishStep() : WishStep("Reception->");

public sealed class ReceptionPayWish() : WishStep("ReceptionPay", isAuxiliary: false);

public sealed class GoToTableWishStep() : WishStep("->Table")
{
    /// <summary>True for a guest who is there at once instead of walking.</summary>
    public bool PlaceImmediately { get; set; }
}

/// <summary>A guest who is there before the level begins waits for it.</summary>
public sealed class ReadyWishStep() : WishStep("<Ready>");

public sealed class TableIdleWishStep() : WishStep("Table <Idle>")
{
    /// <summary>How long the guest sits there, in seconds.</summary>
    public double IdleTime { get; set; }
}

public sealed class TableOutWish() : WishStep("Table->");

public sealed class AutoSnackWish() : WishStep("?AutoSnack?");

public sealed class AutoTableWishStep() : WishStep("?AutoTable?")
{
    /// <summary>Number of the guest's character in this run of the game; -1 until it is known.</summary>
    public int TraitRuntimeId { get; set; } = -1;

    /// <summary>The table that the guest wants. When it is null or taken, he gets any that suits.</summary>
    public string? AutoTableId { get; set; }
}

public sealed class GoToStallWishStep() : WishStep("->Stall")
{
    /// <inheritdoc cref="GoToTableWishStep.PlaceImmediately"/>
    public bool PlaceImmediately { get; set; }
}

public sealed class StallOutWish() : WishStep("Stall->");

public sealed class GoToBuffetWishStep() : WishStep("->Buffet");

public sealed class BuffetWishStep() : WishStep("Buffet->");

public sealed class GoToHeaterWishStep() : WishStep("->Heater");

public sealed class HeaterWarmUpWishStep() : WishStep("HeaterWarmUp", isAuxiliary: false);

public sealed class HeaterWishStep() : WishStep("Heater->");

public sealed class VendingReturnWishStep() : WishStep("->Vending");

public sealed class VendingWishStep() : WishStep("Vending->");

public sealed class GoToToiletWishStep() : WishStep("->Toilet");

public sealed class ToiletUseWishStep() : WishStep("ToiletUse", isAuxiliary: false);

public sealed class ToiletOutWish() : WishStep("Toilet->");

/// <summary>The guest goes home, which is the last step of every visit.</summary>
public class LeaveWishStep() : WishStep("GET OUT!");
