using System.Diagnostics.CodeAnalysis;
using Engine;
using Varnholt.Tools;

namespace Services.RemoteConfig;

/// <summary>
/// Brings values from afar to the game: those of the start, and every change while it runs. Without a connection nothing happens, and
/// the game keeps what it has.
/// </summary>
public sealed class RemoteVariablesManager : BehaviourSingleton<RemoteVariablesManager>, IKeepAliveBehaviourSingleton, IRemoteValuesProvider
{
    static readonly Dictionary<Type, Func<RemoteValue, object>> _gettersByType = new()
    {
        [typeof(bool)] = static value => value.BooleanValue,
        [typeof(int)] = static value => unchecked((int)value.LongValue),
        [typeof(float)] = static value => (float)value.DoubleValue,
        [typeof(double)] = static value => value.DoubleValue,
        [typeof(long)] = static value => value.LongValue,
        [typeof(string)] = static value => value.StringValue,
    };

    IReadOnlyDictionary<string, RemoteValue>? _cachedRemoteConfig;
    IRemoteConfigService? _service;

    static RemoteVariablesManager() => GameLoop.OnReset(static () => (RemoteValuesProxy, MakeService) = (null, static () => new RemoteConfigDocument()));

    public static IRemoteValuesProxy? RemoteValuesProxy { get; set; }

    /// <summary>Another one for tests, until the game is reset.</summary>
    public static Func<IRemoteConfigService> MakeService { get; set; } = static () => new RemoteConfigDocument();

    /// <summary>Ends as soon as the service knows the game's own values. Those from afar come when they come. Once is enough.</summary>
    public async Task InitAsync()
    {
        if (_service != null)
            return;
        _service = MakeService();
        var status = await _service.CheckAndFixDependenciesAsync();
        if (status != DependencyStatus.Available)
        {
            Prod.LogException(new InvalidOperationException($"Could not resolve all dependencies of the remote configuration: {status}"));
            return;
        }
        _service.ConfigUpdated += ConfigUpdateListenerEventHandler;
        await _service.SetDefaultsAsync(RemoteValuesProxy?.GetDefaults() ?? new Dictionary<string, object>());
        FetchDataAsync(_service).Forget();
    }

    public bool TryGetValue(string key, Type type, [NotNullWhen(true)] out object? value)
    {
        value = _cachedRemoteConfig != null && _cachedRemoteConfig.TryGetValue(key, out var cached) ? _gettersByType[type](cached) : null;
        return value != null;
    }

    protected override void Finalization()
    {
        if (_service != null)
            _service.ConfigUpdated -= ConfigUpdateListenerEventHandler;
        (_service as IDisposable)?.Dispose();
    }

    async Task FetchDataAsync(IRemoteConfigService service)
    {
        await service.FetchAsync(TimeSpan.Zero);
        if (service.LastFetchStatus == FetchStatus.Success)
            await ActivateAsync(service);
    }

    void ConfigUpdateListenerEventHandler(string? error)
    {
        if (error == null && _service != null)
            ActivateAsync(_service).Forget();
    }

    async Task ActivateAsync(IRemoteConfigService service)
    {
        await service.ActivateAsync();
        if (!this.IsAlive())
            return;
        _cachedRemoteConfig = service.AllValues;
        RemoteValuesProxy?.OnConfigUpdated(this);
    }
}
