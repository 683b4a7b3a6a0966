using System.Globalization;
using Services.Network;

namespace Game.Config;

/// <summary>Asks which configuration the server has.</summary>
public sealed class CommandGameConfigHashGet : BaseCommand<GameConfigHashPacket, GameConfigHashResult>
{
    readonly int _protocol;

    public CommandGameConfigHashGet(int protocol) => (_protocol, Timeout, MaxRetries) = (protocol, 5, 3);

    public override RequestMethod Method => RequestMethod.Get;
    public override string Service => LumoService.Name;
    public override string Path => string.Create(CultureInfo.InvariantCulture, $"/gameconfig/{_protocol}/hash");
}

/// <inheritdoc cref="CommandGameConfigHashGet"/>
public sealed class GameConfigHashResult : NetResult
{
    public string Hash { get; init; } = "";
}

sealed class ProcessorGameConfigHashGet : Processor<CommandGameConfigHashGet, GameConfigHashPacket, GameConfigHashResult>
{
    protected override GameConfigHashResult Process(CommandGameConfigHashGet command, string? text, GameConfigHashPacket reply) =>
        new() { Hash = reply.hash ?? "" };
}
