namespace Services.Network;

/// <summary>Downloads the save that the server keeps.</summary>
/// <param name="expected">What the server has told about the save; the download has to match it.</param>
public sealed class CommandSaveGameGet(SaveGameMeta expected) : BaseCommand<byte[], SaveFileResult>
{
    public SaveGameMeta ExpectedMeta { get; } = expected;

    public override RequestMethod Method => RequestMethod.Get;
    public override string Service => ServiceNames.CloudSave;
    public override string Path => "/download";
}
