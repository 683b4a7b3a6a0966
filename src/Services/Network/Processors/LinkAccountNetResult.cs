using System.Linq;

namespace Services.Network;

/// <summary>What the server made of a wish to tie an identity to the account, or to untie it.</summary>
public sealed class LinkAccountNetResult : NetResult
{
    public LinkAccountNetResult() { }

    internal LinkAccountNetResult(CommandLinkAccount.Response reply) =>
        (Result, Profiles) = (reply.Result, reply.Social?.Select(SocialProfile.FromPacket).ToList());

    public LinkAccountResultEnum Result { get; set; }

    /// <summary>All of the account afterwards, if the server told them.</summary>
    public IReadOnlyList<SocialProfile>? Profiles { get; set; }
}
