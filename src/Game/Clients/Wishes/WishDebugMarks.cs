namespace Game.Clients;

/// <summary>Signs by which developers see in a list how far a wish is.</summary>
public static class WishDebugMarks
{
    public static string StateMark(WishStep.WishState state) => state == WishStep.WishState.Process ? "* " : "  ";

    public static string ResultMark(WishStep.Outcome outcome) => outcome switch
    {
        WishStep.Outcome.Success => "V",
        WishStep.Outcome.Failed => "X",
        _ => " ",
    };
}
