namespace Services.Network;

sealed class ProcessorLinkAccount : Processor<CommandLinkAccount, CommandLinkAccount.Response, LinkAccountNetResult>
{
    protected override LinkAccountNetResult Process(CommandLinkAccount command, string? text, CommandLinkAccount.Response reply) =>
        new(reply);
}

sealed class ProcessorUnlinkAccount : Processor<CommandUnlinkAccount, CommandLinkAccount.Response, LinkAccountNetResult>
{
    protected override LinkAccountNetResult Process(CommandUnlinkAccount command, string? text, CommandLinkAccount.Response reply) =>
        new(reply);
}
