using System.Linq;

namespace Services.Network;

/// <summary>The server's answer to the wish to tie an identity to the account, or to part them.</summary>
public sealed class LinkAccountNetResult : NetResult
{
    public LinkAccountNetResult() { }

    internal LinkAccountNetResult(CommandLinkAccount.Response reply) =>
        (Result, Profiles) = (reply.Result, reply.Social?.Select(SocialProfile.FromPacket).ToList());

    public LinkAccountResultEnum Result { get; set; }

    /// <summary>All identities that the account has now, if the server has told them.</summary>
    public IReadOnlyList<SocialProfile>? Profiles { get; set; }
}
