namespace Game.Clients;

/// <summary>How developers see the state of a wish in a list.</summary>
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
