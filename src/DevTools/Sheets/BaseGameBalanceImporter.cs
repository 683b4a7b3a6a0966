using System.Globalization;
using System.IO;
using System.Threading;
using Engine;
using SVCore;

namespace DevTools.Sheets;

public interface IGameBalanceImporter
{
    void Import();
}

/// <summary>When an importer may run.</summary>
[Flags]
public enum ImportConstraintEnum
{
    Never = 0,
    EditorOnly = 1,
    RuntimeOnly = 2,
    Anytime = EditorOnly | RuntimeOnly,
}

/// <summary>Takes one sheet over into the project. What becomes of it is said by the class of each table.</summary>
public abstract class BaseGameBalanceImporter : Asset, IGameBalanceImporter
{
    /// <summary>The id of a spreadsheet, or the path of a file.</summary>
    public string SpreadSheetID = "";

    public int GID = -1;
    public bool AssetSpawnAllowed;

    /// <summary>A folder below <see cref="BaseOutputPath"/>.</summary>
    public string UserOutputPath = "";

    public virtual string BaseOutputPath => "";

    public virtual ImportConstraintEnum ImportConstraints => ImportConstraintEnum.EditorOnly;

    public bool IsBaseOutputPathEmpty => BaseOutputPath == "";

    public string AssetsBaseOutputPath => "Assets/" + BaseOutputPath;

    public bool CanImport => (ImportConstraints & (IsPlaying ? ImportConstraintEnum.RuntimeOnly : ImportConstraintEnum.EditorOnly)) != 0;

    static bool IsPlaying => CoreHub.Core.IsAlive();

    public string GetUserOutputPath() => EndWithSlash(AssetsBaseOutputPath + UserOutputPath);

    public string GetAbsoluteUserOutputPath() => EndWithSlash($"{DataFolders.Content}/{BaseOutputPath}{UserOutputPath}");

    static string EndWithSlash(string path) => path.TrimEnd('\\', '/') + "/";

    /// <summary>Starts the import. The log tells how it ends.</summary>
    public virtual void Import() => ImportAsync().Forget();

    /// <summary>Fails when nothing could be imported, and says why.</summary>
    public Task ImportAsync(CancellationToken cancellationToken = default)
    {
        if (!CanImport)
            return Task.FromException(new InvalidOperationException($"Unable to run {Name} in {(IsPlaying ? "play" : "editor")} mode"));
        if (cancellationToken.IsCancellationRequested)
            return Task.FromCanceled(cancellationToken);
        try
        {
            var isDelivered = false;
            GoogleTableTool.For(SpreadSheetID, IsPlaying).Execute((tool, entries) =>
            {
                cancellationToken.ThrowIfCancellationRequested();
                DoImport(tool, entries[0]);
                isDelivered = true;
            }, SpreadSheetID, GID);
            if (!isDelivered)
                throw new IOException("No sheet has come.");
            Log.Message("GoogleTableTool: import complete");
            return Task.CompletedTask;
        }
        catch (OperationCanceledException) when (cancellationToken.IsCancellationRequested)
        {
            return Task.FromCanceled(cancellationToken);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return Task.FromException(error);
        }
    }

    /// <summary>Takes over all of the sheet or, with an exception, nothing.</summary>
    protected abstract void DoImport(GoogleTableTool tool, Sheet sheet);

    /// <summary>Shows the spreadsheet to whoever wants to change it.</summary>
    public void OpenUrl() => App.OpenAddress(string.Create(CultureInfo.InvariantCulture,
        $"{SpreadsheetService.Address}spreadsheets/d/{SpreadSheetID}/edit#gid={GID}"));

    /// <summary>Reports a bad cell as spreadsheets call it.</summary>
    protected void TableError(int row, int col, string message) => Log.Error($"Table[{GetColumnName(col)}{row + 1}]: {message}");

    /// <summary>Gives "A" for 0 and "AA" for 26, as spreadsheets do.</summary>
    public static string GetColumnName(int index) => (index < 26 ? "" : GetColumnName(index / 26 - 1)) + (char)('A' + index % 26);
}
