using System.Linq;

namespace Services.Network;

/// <summary>
/// One exchange with the game server: where it goes, what it carries and how it is to be sent. Constructors of derived types settle all of
/// that. <see cref="NetworkService"/> sends a command once, or once more when the token was too old.
/// </summary>
public abstract class BaseCommand
{
    List<(string Key, string Value)>? _query;

    /// <summary>Seconds for the whole exchange. Up to 0.9 they mean the usual time.</summary>
    public float Timeout { get; protected init; }

    /// <summary>How often the command is tried again when there is no connection.</summary>
    public int MaxRetries { get; protected init; }

    /// <summary>True when nobody needs to hear that the command has failed in an ordinary way.</summary>
    public bool SuppressNonFatalError { get; protected init; }

    public QueuePolicyEnum QueuePolicy { get; protected init; }

    public AuthPolicyEnum AuthPolicy { get; protected init; }

    /// <summary>The object that becomes the JSON body of a <see cref="RequestMethod.Post"/>.</summary>
    public object? Data { get; protected init; }

    public abstract RequestMethod Method { get; }

    /// <summary>The part of the server that takes the command. <see cref="ServiceNames"/> has the usual ones.</summary>
    public abstract string Service { get; }

    /// <summary>The command's place at the service. It begins with "/".</summary>
    public abstract string Path { get; }

    /// <exception cref="UriFormatException">The address of the service cannot be understood.</exception>
    public HttpRequestData CreateHttpRequest(string baseAddress)
    {
        var address = new Uri(baseAddress + Path + GetQueryString(), UriKind.Absolute);
        return new(Method, address, Data, MaxRetries, Timeout)
        {
            MultipartFields = MultipartFields,
            Files = Files,
        };
    }

    public string GetQueryString()
    {
        if (_query == null)
            return "";
        return "?" + string.Join('&', _query.Select(static pair => $"{Uri.EscapeDataString(pair.Key)}={Uri.EscapeDataString(pair.Value)}"));
    }

    protected void AddQueryParameter(string key, string value) => (_query ??= []).Add((key, value));

    protected void AddMultipartData(string name, string value) => (MultipartFields ??= [])[name] = value;

    protected void AddFile(UploadFile file) => (Files ??= []).Add(file);

    Dictionary<string, string>? MultipartFields { get; set; }

    List<UploadFile>? Files { get; set; }

    /// <summary>Deletes the copies of the files, because the command has its final result.</summary>
    internal void Finish()
    {
        foreach (var file in Files ?? [])
            file.Dispose();
    }
}

/// <summary>A command whose caller gets the reply as it comes.</summary>
/// <typeparam name="TRecData">The type that the reply is read as.</typeparam>
public abstract class BaseCommand<TRecData> : BaseCommand where TRecData : class;

/// <summary>A command with a <see cref="Processor{TCommand, TNetResponse, TResponse}"/>, which turns the reply into the result.</summary>
/// <inheritdoc cref="BaseCommand{TRecData}"/>
/// <typeparam name="TGameData">The type of the result that the caller gets.</typeparam>
public abstract class BaseCommand<TRecData, TGameData> : BaseCommand<TRecData> where TRecData : class where TGameData : NetResult, new();
