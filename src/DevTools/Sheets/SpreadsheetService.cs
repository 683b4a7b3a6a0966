using System.Threading;

namespace DevTools.Sheets;

/// <summary>
/// The spreadsheet service as developers reach it. Its address and the secret for it stand in the developer's environment: no file of the
/// repository or of the game holds them.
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

    /// <summary>
    /// Signs a developer in, by the client configuration, the scope, the name of the user and the folder that keeps his token. A client of
    /// the service sets it; without one, sheets come as files or by download.
    /// </summary>
    public static Func<string, string, string, string, CancellationToken, Task<ISpreadsheetService>>? SignIn { get; set; }

    /// <summary>The address of the service, with a slash at its end.</summary>
    /// <exception cref="System.IO.IOException">Nobody has said where the service is.</exception>
    public static string Address => Environment.GetEnvironmentVariable(AddressVariable) is { Length: > 0 } address
        ? address.TrimEnd('/') + "/"
        : throw new System.IO.IOException($"The address of the spreadsheet service is not known. Set {AddressVariable}, or import a file.");
}
