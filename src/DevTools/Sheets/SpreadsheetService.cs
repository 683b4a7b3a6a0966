using System.Threading;

namespace DevTools.Sheets;

/// <summary>
/// The spreadsheet service as developers reach it. Where it is, and as whom the tools ask, stands in the environment of the developer and
/// nowhere else: no file of the repository or of the game holds it.
/// </summary>
public interface ISpreadsheetService
{
    /// <summary>The sheets of a spreadsheet in the order of the service.</summary>
    IReadOnlyList<Sheet> GetSheets(string spreadsheetID);

    /// <summary>All rows of the sheet with that title.</summary>
    IReadOnlyList<IReadOnlyList<object?>> GetValues(string spreadsheetID, string range);
}

public static class SpreadsheetService
{
    public const string AddressVariable = "SPREADSHEET_ADDRESS";
    public const string ClientVariable = "SPREADSHEET_CLIENT";

    /// <summary>Signs a developer in and gives what he can read. A client of the service sets it; without one, sheets come as files or by download.</summary>
    /// <remarks>It gets the client configuration, the scope, the name of the user and the folder that keeps his token.</remarks>
    public static Func<string, string, string, string, CancellationToken, Task<ISpreadsheetService>>? SignIn { get; set; }

    /// <summary>Ends with a slash.</summary>
    /// <exception cref="System.IO.IOException">Nobody has said where the service is.</exception>
    public static string Address => Environment.GetEnvironmentVariable(AddressVariable) is { Length: > 0 } address ? address.TrimEnd('/') + "/"
        : throw new System.IO.IOException($"The address of the spreadsheet service is not known. Set {AddressVariable}, or import a file.");
}
