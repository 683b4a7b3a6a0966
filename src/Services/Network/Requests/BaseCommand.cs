using System.Linq;

namespace Services.Network;

/// <summary>
/// One exchange with the game server: where it goes, what it carries and how it is to be sent. Constructors of derived types
/// settle all of it. Hand it to <see cref="NetworkService"/>; it is sent once, or once more when the token was too old.
/// </summary>
public abstract class BaseCommand
{
    List<(string Key, string Value)>? _query;

    /// <summary>Seconds for the whole exchange; up to 0.9 it means the usual time.</summary>
    public float Timeout { get; protected init; }

    /// <summary>How often it is tried again when there is no connection.</summary>
    public int MaxRetries { get; protected init; }

    /// <summary>Nobody needs to hear when it fails in an ordinary way.</summary>
    public bool SuppressNonFatalError { get; protected init; }

    public QueuePolicyEnum QueuePolicy { get; protected init; }

    public AuthPolicyEnum AuthPolicy { get; protected init; }

    /// <summary>Becomes the JSON body of a <see cref="RequestMethod.Post"/>.</summary>
    public object? Data { get; protected init; }

    public abstract RequestMethod Method { get; }

    /// <summary>One of <see cref="ServiceNames"/>, or a service of the game's own.</summary>
    public abstract string Service { get; }

    /// <summary>Begins with "/".</summary>
    public abstract string Path { get; }

    /// <exception cref="UriFormatException">The address of the service is none.</exception>
    public HttpRequestData CreateHttpRequest(string baseAddress) => new(Method, new(baseAddress + Path + GetQueryString(), UriKind.Absolute), Data, MaxRetries, Timeout)
    {
        MultipartFields = MultipartFields,
        Files = Files,
    };

    public string GetQueryString() => _query == null
        ? ""
        : "?" + string.Join('&', _query.Select(static pair => $"{Uri.EscapeDataString(pair.Key)}={Uri.EscapeDataString(pair.Value)}"));

    protected void AddQueryParameter(string key, string value) => (_query ??= []).Add((key, value));

    protected void AddMultipartData(string name, string value) => (MultipartFields ??= [])[name] = value;

    protected void AddFile(UploadFile file) => (Files ??= []).Add(file);

    Dictionary<string, string>? MultipartFields { get; set; }

    List<UploadFile>? Files { get; set; }

    /// <summary>The command has its final result, so that the copies of its files can go.</summary>
    internal void Finish()
    {
        foreach (var file in Files ?? [])
            file.Dispose();
    }
}

/// <summary>The caller gets the reply as it comes.</summary>
/// <typeparam name="TRecData">What the reply is read as.</typeparam>
public abstract class BaseCommand<TRecData> : BaseCommand where TRecData : class;

/// <summary>A <see cref="Processor{TCommand, TNetResponse, TResponse}"/> makes the result out of the reply.</summary>
/// <inheritdoc cref="BaseCommand{TRecData}"/>
/// <typeparam name="TGameData">What the caller gets.</typeparam>
public abstract class BaseCommand<TRecData, TGameData> : BaseCommand<TRecData> where TRecData : class where TGameData : NetResult, new();
