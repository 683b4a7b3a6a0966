using System.IO;
using Engine;

namespace Services.Network;

sealed class ProcessorSaveGameMetaGet : Processor<CommandSaveGameMetaGet, CommandSaveGameMetaGet.Response, SaveGameMeta>
{
    protected override SaveGameMeta Process(CommandSaveGameMetaGet command, string? text, CommandSaveGameMetaGet.Response reply) =>
        new(reply);
}

sealed class ProcessorSaveGameSet : Processor<CommandSaveGameSet, CommandSaveGameMetaGet.Response, SaveGameMeta>
{
    protected override SaveGameMeta Process(CommandSaveGameSet command, string? text, CommandSaveGameMetaGet.Response reply) =>
        new(reply);
}

/// <summary>Keeps a downloaded save in a file of its own, if it is the one that was announced.</summary>
sealed class ProcessorSaveGameGet : Processor<CommandSaveGameGet, byte[], SaveFileResult>
{
    protected override SaveFileResult Process(CommandSaveGameGet command, string? text, byte[] reply)
    {
        if (UploadFile.Sha256Hex(reply) != command.ExpectedMeta.Hash)
            return new()
            {
                Status = HttpStatus.PreconditionFailed,
                Error = new(NetworkErrorCode.Generic, "Hash mismatch", "Hash mismatch"),
                IsUnannounced = true,
            };
        var path = Path.Combine(DataFolders.Player, "remote_data.tmp");
        return new() { Path = path, Writing = DiskWriter.Write(path, reply) };
    }
}
