namespace GameServer;

/// <summary>How the server misbehaves.</summary>
public enum TroubleKind
{
    /// <summary>Answers after the given seconds.</summary>
    Slow,

    /// <summary>Answers with the given status and a reason.</summary>
    Fail,

    /// <summary>Answers with something that nobody understands.</summary>
    Nonsense,

    /// <summary>Hangs up instead of answering.</summary>
    Drop,

    /// <summary>Does what it is asked, but hangs up in the middle of the answer.</summary>
    DropLate,

    /// <summary>Answers with the given number of megabytes.</summary>
    Huge,

    /// <summary>Sends the caller to another machine.</summary>
    Redirect,
}

/// <param name="Path">Of all requests that begin so.</param>
/// <param name="Amount">See <see cref="TroubleKind"/>.</param>
/// <param name="Times">How many requests it spoils.</param>
public sealed record Trouble(string Path, TroubleKind Kind, double Amount = 0, int Times = int.MaxValue);
