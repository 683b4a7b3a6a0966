using System.Diagnostics.CodeAnalysis;
using Engine;
using Varnholt.Tools;

namespace Services.RemoteConfig;

/// <summary>
/// Brings the remote configuration to the game, at the start and with every change while it runs. Without a connection the game keeps the
/// values that it has.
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

    static RemoteVariablesManager() => GameLoop.OnReset(static () =>
    {
        RemoteValuesProxy = null;
        MakeService = static () => new RemoteConfigDocument();
    });

    public static IRemoteValuesProxy? RemoteValuesProxy { get; set; }

    /// <summary>Makes the service that has the values. Tests can set another one until the game is reset.</summary>
    public static Func<IRemoteConfigService> MakeService { get; set; } = static () => new RemoteConfigDocument();

    /// <summary>Starts the service, and ends as soon as it knows the defaults. Values from the server come later.</summary>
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
        value = null;
        if (_cachedRemoteConfig != null && _cachedRemoteConfig.TryGetValue(key, out var cached))
            value = _gettersByType[type](cached);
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
