using System.Diagnostics.CodeAnalysis;
using System.Threading;
using Engine;
using SVCore;
using Varnholt.Tools;
using GameService = Services.Network.CommandServiceConfigGet.GameService;

namespace Services.Network;

/// <summary>
/// The way to the game server. It finds out where the server is, signs the player in and sends commands. Each command gets one result; a
/// failure is a result too and never an exception. Call it from the main thread.
/// </summary>
public sealed class NetworkService : TypedFacadeNode<NetworkService>
{
    /// <summary>The platform that the game names to the server, wherever it runs.</summary>
    public const string PlatformName = "android";

    const string GlobalRegion = "global";
    const double PauseAfterFailure = 4;   // seconds
    const string ApplicationHeader = "X-Application-Name", TokenHeader = "X-Access-Token";

    readonly ReactiveValue<NetworkState> _state = new(NetworkState.None);
    readonly Emitter<(int Status, NetworkError? Error)> _nonFatalErrors = new(), _fatalErrors = new();
    readonly Dictionary<string, string> _headers = [];
    readonly Dictionary<string, GameService> _services = [];
    readonly HttpTransport _transport = new();
    readonly CommandQueue _queue = new();
    readonly ProcessorsNode _processors = new();
    readonly AuthService _auth;
    NetworkSessionSettings? _settings;
    Task<bool>? _attempt;
    double _nextAttempt;   // not before this second of the boot clock

    public NetworkService() => _auth = new(this);

    public new IReadOnlyReactiveValue<NetworkState> State => _state;

    public IAuthService Auth => _auth;

    public IReadOnlyReactiveValue<string> AccountId => _auth.AccountId;

    /// <summary>The token that opens the account for a while. Never log it.</summary>
    public string AccessToken => _auth.ApiToken.Value;

    /// <summary>Ordinary failures of commands.</summary>
    public IObservable<(int Status, NetworkError? Error)> NonFatalErrors => _nonFatalErrors;

    /// <summary>Failures after which there is no point in trying again soon.</summary>
    public IObservable<(int Status, NetworkError? Error)> FatalErrors => _fatalErrors;

    /// <summary>Connects for the first time.</summary>
    /// <returns>Whether the player is signed in.</returns>
    public Task<bool> InitializeNetworkAsync(NetworkSessionSettings settings)
    {
        _settings = settings;
        _nextAttempt = 0;
        _headers[ApplicationHeader] = settings.ApplicationName;
        _transport.Configure(settings);
        return EnsureConnectedAsync();
    }

    /// <inheritdoc cref="InitializeNetworkAsync"/>
    public Task<bool> EnsureConnectedAsync()
    {
        if (_settings == null)
            throw new InvalidOperationException("InitializeNetworkAsync Must be called before");
        if (_state.Value == NetworkState.Authenticated)
            return Task.FromResult(true);
        return _attempt ??= ConnectAsync(_settings);
    }

    /// <summary>Tries again when the server was out of reach. Does nothing before <see cref="InitializeNetworkAsync"/>.</summary>
    public void Connect()
    {
        if (_settings != null)
            EnsureConnectedAsync().Forget();
    }

    /// <returns>Disposing it cancels the command.</returns>
    public IDisposable Send<TRecData, TGameData>(BaseCommand<TRecData, TGameData> command, StatusCallback? progress = null,
        Action<TGameData>? callback = null) where TRecData : class where TGameData : NetResult, new()
    {
        Connect();
        return _queue.Enqueue(command, _headers, progress, result =>
        {
            if (result.Status != HttpStatus.Unauthorized)
            {
                Finish(command, result, callback);
                return;
            }
            // The command is sent once more, before all others, with the token that the account gets now.
            _auth.InvalidateToken();
            _queue.EnqueueFirst(command, _headers, second => Finish(command, second, callback));
        });
    }

    /// <param name="token">Cancels the command if it still waits, and ends the task at once.</param>
    public async Task<TGameData> SendAsync<TRecData, TGameData>(BaseCommand<TRecData, TGameData> command, StatusCallback? progress = null,
        CancellationToken token = default) where TRecData : class where TGameData : NetResult, new()
    {
        token.ThrowIfCancellationRequested();
        var completion = new TaskCompletionSource<TGameData>();
        var sending = Send(command, progress, result => completion.TrySetResult(result));
        using var cancelling = token.Register(() =>
        {
            if (completion.TrySetCanceled(token))
                sending.Dispose();
        });
        return await completion.Task;
    }

    /// <summary>Sends a command without connecting before or trying again, and gives the reply as it came.</summary>
    public IDisposable SendRaw<T>(BaseCommand<T> command, Action<TransportResult<T>> callback) where T : class =>
        _queue.Enqueue(command, _headers, null, callback);

    /// <inheritdoc cref="SendRaw"/>
    public Task<TransportResult<T>> SendRawAsync<T>(BaseCommand<T> command) where T : class
    {
        var completion = new TaskCompletionSource<TransportResult<T>>();
        SendRaw(command, result =>
        {
            if (result.IsFailed)
                _fatalErrors.OnNext((result.Status, result.Error));
            completion.TrySetResult(result);
        });
        return completion.Task;
    }

    public bool TryGetServiceUrl(string service, [NotNullWhen(true)] out string? address)
    {
        address = service == ServiceNames.ServiceConfig ? _settings?.ServerAddress : _services.GetValueOrDefault(service)?.GetUrl();
        return !string.IsNullOrEmpty(address);
    }

    protected override void OnConstruct()
    {
        AddNode(_transport);
        AddNode(_queue);
        AddNode(_processors);
        AddNode(_auth);
        LifetimeBag.Add(_auth.ApiToken.Subscribe(token =>
        {
            if (token == "")
                _headers.Remove(TokenHeader);
            else
                _headers[TokenHeader] = token;
        }));
        LifetimeBag.Add(_auth.AuthResults.Subscribe(FollowSignIn));
        LifetimeBag.Add(_auth.State.Subscribe(state =>
        {
            if (state != AuthState.Authenticated && _state.Value == NetworkState.Authenticated)
                _state.Value = NetworkState.Configured;
        }));
        RegisterInParent(this);
    }

    /// <summary>Finds the server and signs the player in. This ends with an answer whatever happens, because others wait for it.</summary>
    async Task<bool> ConnectAsync(NetworkSessionSettings settings)
    {
        var isConnected = false;
        try
        {
            await Wait.NextFrame();
            if (_state.Value == NetworkState.None && !await TryFindServicesAsync(settings))
                _queue.DropPending();
            else if (_state.Value == NetworkState.Configured)
            {
                await Wait.Work(InstallationCipher.PrepareAsync());
                isConnected = await _auth.AuthorizeAsync(settings);
                FollowSignIn(isConnected);
            }
            else
                isConnected = true;
        }
        catch (Exception error)
        {
            Prod.LogException(error);
            _queue.DropPending();
        }
        _attempt = null;
        if (!isConnected)
        {
            _fatalErrors.OnNext((HttpStatus.BadGateway, new(NetworkErrorCode.ServerUnavailable,
                "Failed to init network. No connection to config or identity service", "No connection")));
        }
        return isConnected;
    }

    /// <summary>Asks the server where its parts are, unless it has just failed to answer.</summary>
    async Task<bool> TryFindServicesAsync(NetworkSessionSettings settings)
    {
        if (Time.BootSeconds < _nextAttempt || await FindServicesAsync(settings))
            return _state.Value != NetworkState.None;
        _nextAttempt = Time.BootSeconds + PauseAfterFailure;
        return false;
    }

    async Task<bool> FindServicesAsync(NetworkSessionSettings settings)
    {
        var result = await SendRawAsync(new CommandServiceConfigGet(settings, PlatformName));
        if (result.IsFailed)
            return false;
        if (result.Data!.Availability is { Maintenance: true } or { UpdateRequired: true })
        {
            var availability = result.Data.Availability;
            var reason = availability.Maintenance ? NetworkErrorCode.Maintenance : NetworkErrorCode.UpdateRequired;
            _fatalErrors.OnNext((HttpStatus.Ok, new(reason, "")));
            Prod.LogError($"[Network] ConfigService failed {availability}");
            return false;
        }
        _services.Clear();
        foreach (var service in result.Data.GetCluster(GlobalRegion))
        {
            // The game sends the player's token to this address.
            var isSafe = Uri.TryCreate(service.GetUrl(), UriKind.Absolute, out var address) && HttpTransport.IsSafe(address);
            if (service.Service != null && isSafe)
                _services[service.Service] = service;
            else
                Prod.LogError($"[Network] The address of {service.Service} is refused: {service.GetUrl()}");
        }
        _state.Value = NetworkState.Configured;
        return true;
    }

    void FollowSignIn(bool isSignedIn)
    {
        if (isSignedIn)
        {
            _state.Value = NetworkState.Authenticated;
            return;
        }
        _queue.DropPending();
        if (_state.Value == NetworkState.Authenticated)
            _state.Value = NetworkState.Configured;
    }

    void Finish<TRecData, TGameData>(BaseCommand<TRecData, TGameData> command, TransportResult<TRecData> reply, Action<TGameData>? callback)
        where TRecData : class where TGameData : NetResult, new()
    {
        command.Finish();
        var result = reply.IsSuccess ? Process(command, reply) : Fail<TGameData>(reply.Status, reply.Error);
        if (reply.IsFailed)
        {
            if (reply.Status is HttpStatus.NotFound or >= HttpStatus.ServerError)
                _fatalErrors.OnNext((reply.Status, reply.Error));
            else if (!command.SuppressNonFatalError)
                _nonFatalErrors.OnNext((reply.Status, reply.Error));
        }
        callback?.Invoke(result);
    }

    TGameData Process<TRecData, TGameData>(BaseCommand<TRecData, TGameData> command, TransportResult<TRecData> reply)
        where TRecData : class where TGameData : NetResult, new()
    {
        try
        {
            if (_processors.Process(command, reply.Text, reply.Data) is TGameData result)
            {
                if (result.Error == null)
                    result.Status = reply.Status;
                return result;
            }
        }
        catch (Exception error)
        {
            Prod.LogException(error);
            var message = $"Unable to use the reply to {command.GetType().Name}";
            return Fail<TGameData>(HttpStatus.ServerError, new(NetworkErrorCode.Generic, message, error.Message));
        }
        _nonFatalErrors.OnNext((reply.Status, reply.Error));
        return Fail<TGameData>(reply.Status, new(NetworkErrorCode.Generic, "Failed to process", "Failed to process"));
    }

    static T Fail<T>(int status, NetworkError? error) where T : NetResult, new() => new() { Status = status, Error = error };
}
