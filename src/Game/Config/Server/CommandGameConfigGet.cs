using System.Globalization;
using Services.Network;
using SVCore;

namespace Game.Config;

/// <summary>Downloads the server's configuration, which then is the game's.</summary>
/// <param name="hash">The hash that the server has announced for the configuration.</param>
public sealed class CommandGameConfigGet : BaseCommand<GameConfigPacket, EmptyNetResult>
{
    readonly int _protocol;

    public CommandGameConfigGet(int protocol, string hash) => (_protocol, Hash, Timeout, MaxRetries) = (protocol, hash, 15, 3);

    public string Hash { get; }

    public override RequestMethod Method => RequestMethod.Get;
    public override string Service => LumoService.Name;
    public override string Path => string.Create(CultureInfo.InvariantCulture, $"/gameconfig/{_protocol}");
}

/// <summary>A configuration that cannot be used makes the command fail.</summary>
sealed class ProcessorGameConfigGet : Processor<CommandGameConfigGet, GameConfigPacket, EmptyNetResult>
{
    [InjectMark] readonly ServerGameConfig _config = null!;

    protected override EmptyNetResult Process(CommandGameConfigGet command, string? text, GameConfigPacket reply)
    {
        _config.ApplyDownloadedConfig(reply, command.Hash);
        return new();
    }
}
