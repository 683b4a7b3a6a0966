namespace Services.Network;

public enum ProfileMode
{
    Unknown = 0,

    /// <summary>The account stays apart from outside services.</summary>
    Anonymous = 1,

    Social = 2,
}
