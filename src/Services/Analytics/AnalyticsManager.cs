using System.Linq;
using Engine;
using Varnholt.Tools;

namespace Services.Analytics;

/// <summary>
/// Tells the services that the build names how the game is played, and nobody anything before the player has agreed. A fault of a service
/// never reaches the game.
/// </summary>
public sealed class AnalyticsManager : BehaviourSingleton<AnalyticsManager>, IKeepAliveBehaviourSingleton
{
    readonly List<(AnalyticsNetworkEnum Network, BaseAdapter Adapter)> _adapters = [];
    readonly HashSet<string> _knownFaults = [];

    // They are kept for services that start late, because the player has agreed in the middle of a game.
    readonly Dictionary<string, (object Value, bool Once)> _properties = [];
    string? _balanceId, _userId;
    bool _isInitialized, _isTelling;

    /// <summary>Stands in for the services of other makers.</summary>
    public static ServiceJournal OutsideServices { get; } = new();

    /// <summary>Ends when all services have started.</summary>
    public Task InitializeAsync()
    {
        if (_isInitialized)
            return Task.CompletedTask;
        _isInitialized = true;
        UserConsent.Changed += FollowConsent;
        Log.Written += SendErrorMessage;
        return StartAdaptersAsync();
    }

    public static void ProcessEvent(IAnalyticsEvent @event)
    {
        if (Instance is { } manager)
            manager.Tell(adapter => adapter.ProcessEvent(@event));
    }

    /// <summary>Sets something about the player's game that stays true for a while.</summary>
    public static void Set(string name, object value) => SetProperty(name, value, once: false);

    /// <summary>Sets something about the player's game that never changes: the first value stays.</summary>
    public static void SetOnce(string name, object value) => SetProperty(name, value, once: true);

    /// <summary>Tells which configuration the game runs with.</summary>
    public static void SetBalanceId(string? balanceId)
    {
        if (string.IsNullOrEmpty(balanceId) || Instance is not { _isInitialized: true } manager)
            return;
        manager._balanceId = balanceId;
        manager.Tell(adapter => adapter.SetBalanceId(balanceId));
    }

    public static void SetUserId(string? userId)
    {
        if (string.IsNullOrEmpty(userId) || Instance is not { _isInitialized: true } manager)
            return;
        manager._userId = userId;
        manager.Tell(adapter => adapter.SetUserId(userId));
    }

    /// <param name="networks">The services to ask; None asks all.</param>
    public static IReadOnlyAttributionLabel GetAttributionLabel(AnalyticsNetworkEnum networks = AnalyticsNetworkEnum.None)
    {
        foreach (var (network, adapter) in Instance?._adapters ?? [])
            if ((networks == AnalyticsNetworkEnum.None || networks.HasFlag(network)) && adapter is IAttributionProvider provider)
                return provider.AttributionLabel;
        return EmptyAttributionLabel.Instance;
    }

    protected override void Finalization()
    {
        Log.Written -= SendErrorMessage;
        UserConsent.Changed -= FollowConsent;
        Tell(static adapter => adapter.Dispose());
        _adapters.Clear();
    }

    static void SetProperty(string name, object value, bool once)
    {
        if (Instance is not { _isInitialized: true } manager)
            return;
        if (!once || !manager._properties.ContainsKey(name))
            manager._properties[name] = (value, once);
        manager.Tell(adapter => Set(adapter, name, value, once));
    }

    static void Set(BaseAdapter adapter, string name, object value, bool once)
    {
        if (once)
            adapter.SetOnce(name, value);
        else
            adapter.Set(name, value);
    }

    void FollowConsent()
    {
        if (UserConsent.Analytics == ConsentAnswer.Given)
        {
            StartAdaptersAsync().Forget();
            return;
        }
        Tell(static adapter => adapter.Forget());
        _adapters.Clear();
    }

    Task StartAdaptersAsync()
    {
        if (_adapters.Count > 0 || UserConsent.Analytics != ConsentAnswer.Given || AnalyticsSettings.Instance is not { } settings)
            return Task.CompletedTask;
        var networks = settings.Network;
        Add(AnalyticsNetworkEnum.TRK, () => new TRKSDKAdapter(settings.TRK));
        Add(AnalyticsNetworkEnum.Attribution, () => new AttributionAdapter(settings.Attribution, OutsideServices));
        Add(AnalyticsNetworkEnum.ProductAnalytics, () => new ProductAnalyticsAdapter(settings.ProductAnalytics, OutsideServices));
        Add(AnalyticsNetworkEnum.AppAnalytics, static () => new AppAnalyticsAdapter(OutsideServices));
        Tell(TellWhatIsKnown);
        return Task.WhenAll(_adapters.Select(static one => one.Adapter.InitAsync()));

        void Add(AnalyticsNetworkEnum network, Func<BaseAdapter> make)
        {
            if (networks.HasFlag(network))
                _adapters.Add((network, make()));
        }
    }

    void TellWhatIsKnown(BaseAdapter adapter)
    {
        if (_balanceId != null)
            adapter.SetBalanceId(_balanceId);
        if (_userId != null)
            adapter.SetUserId(_userId);
        foreach (var (name, (value, once)) in _properties)
            Set(adapter, name, value, once);
    }

    /// <summary>Tells all services something. The fault of one is logged, and the others hear it nevertheless.</summary>
    void Tell(Action<BaseAdapter> what)
    {
        foreach (var (_, adapter) in _adapters)
        {
            try
            {
                what(adapter);
            }
            catch (Exception error)
            {
                Prod.LogException(error);
            }
        }
    }

    /// <summary>
    /// Tells each fault of the game once in a run, for one that comes with every frame would push out everything else. Faults that happen
    /// meanwhile are not told.
    /// </summary>
    void SendErrorMessage(LogLine line)
    {
        if (line.Kind is not (LogKind.Error or LogKind.Exception) || _isTelling || _adapters.Count == 0 || !_knownFaults.Add(line.Text))
            return;
        _isTelling = true;
        try
        {
            var message = new ErrorMessageEvent(Anonymous.Shorten(line.Text), Anonymous.Shorten(line.Stack), line.Kind.ToString());
            Tell(adapter => adapter.ProcessEvent(message));
        }
        finally
        {
            _isTelling = false;
        }
    }
}
