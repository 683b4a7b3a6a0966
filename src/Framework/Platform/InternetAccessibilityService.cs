using System.Net.NetworkInformation;
using System.Threading;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>Knows whether the computer is connected to a network. It asks the system every few seconds, and sends nothing.</summary>
public sealed class InternetAccessibilityService : BehaviourSingleton<InternetAccessibilityService>, IKeepAliveBehaviourSingleton
{
    const double CheckSeconds = 5;

    readonly CancellationTokenSource _lifetime = new();

    static bool _available = true;

    static InternetAccessibilityService() => GameLoop.OnReset(static () =>
    {
        _available = true;
        OnChange = null;
        DisconnectHook = false;
    });

    public static event Action<bool>? OnChange;

    /// <summary>True lets developers try the game as if the network were gone.</summary>
    public static bool DisconnectHook { get; set; }

    /// <summary>
    /// True while the computer is connected to a network. This is also true until the system was asked for the first time.
    /// </summary>
    public static bool Available
    {
        get => _available;
        set
        {
            if (_available == value)
                return;
            _available = value;
            OnChange.TryCatchCall(value);
        }
    }

    /// <summary>Asks another computer for a sign of life, and tells whether it came in time.</summary>
    public static void ManualPing(Action<bool> onComplete, float timeoutSeconds, string address)
    {
        if (HasInstance && timeoutSeconds > 0)
            Instance.Ping(onComplete, timeoutSeconds, address).Forget();
        else
            onComplete(false);
    }

    protected override void Initialization() => Watch().Forget();

    protected override void Finalization() => _lifetime.Cancel();

    async Task Watch()
    {
        while (true)
        {
            // In the background, because the system may take long to answer.
            var isConnected = !DisconnectHook && await Task.Run(NetworkInterface.GetIsNetworkAvailable);
            _lifetime.Token.ThrowIfCancellationRequested();
            Available = isConnected;
            await Wait.RealSeconds(CheckSeconds, _lifetime.Token);
        }
    }

    async Task Ping(Action<bool> onComplete, float timeoutSeconds, string address)
    {
        // In the background, because a ping that is given up holds its thread until it has ended.
        var reply = Task.Run(() => SendAsync(address, timeoutSeconds));
        var end = Time.UnscaledNow + timeoutSeconds;
        await Wait.Until(() => reply.IsCompleted || Time.UnscaledNow >= end, _lifetime.Token);
        onComplete(reply.IsCompleted && await reply);
    }

    static async Task<bool> SendAsync(string address, float timeoutSeconds)
    {
        using var ping = new Ping();
        try
        {
            var reply = await ping.SendPingAsync(address, TimeSpan.FromSeconds(timeoutSeconds));
            return reply.Status == IPStatus.Success;
        }
        catch (Exception error) when (error is PingException or ArgumentException or InvalidOperationException)
        {
            return false;   // no such address, or the system allows no pings
        }
    }
}
