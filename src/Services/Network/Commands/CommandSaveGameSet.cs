using System.Globalization;
using Engine;

namespace Services.Network;

/// <summary>Uploads the local save as it is when the command is made.</summary>
public sealed class CommandSaveGameSet : BaseCommand<CommandSaveGameMetaGet.Response, SaveGameMeta>
{
    public CommandSaveGameSet(ProgressData progress, string path)
    {
        AddMultipartData("version", App.Version);
        AddMultipartData("progress", progress.Progress.ToString(CultureInfo.InvariantCulture));
        AddMultipartData("progressStep", progress.ProgressStep.ToString(CultureInfo.InvariantCulture));
        AddFile(new(path, "data"));
    }

    public override RequestMethod Method => RequestMethod.PostMultipart;
    public override string Service => ServiceNames.CloudSave;
    public override string Path => "/upload";

    /// <summary>How far a save has come: by its level, and among equal levels by the seconds played.</summary>
    public readonly record struct ProgressData(long Progress, long ProgressStep)
    {
        public bool ApproxEquals(ProgressData other) => this == other;

        public bool ApproxGreater(ProgressData other) => (Progress, ProgressStep).CompareTo((other.Progress, other.ProgressStep)) > 0;

        public bool ApproxLess(ProgressData other) => other.ApproxGreater(this);

        public override string ToString() => $"ProgressData({Progress}, {ProgressStep})";
    }
}
