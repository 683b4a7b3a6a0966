using System.Linq;
using DevTools;
using Engine;
using Game.Clients;
using Game.Level;
using SVCore;

namespace Players;

/// <summary>Watches a level while it is played, and tells how busy it was.</summary>
sealed class Gauge : Behaviour
{
    readonly List<Client> _clients = [];
    readonly List<double> _marks = [];
    GameSession _session = null!;
    NextTap _next = null!;
    double _seconds, _guestSeconds, _idleSeconds, _calm, _longestCalm;
    int _mostGuests, _longestLine;

    /// <summary>Seconds after which the first of what the goal counts was reached, the second, and so on.</summary>
    public IReadOnlyList<double> Marks => _marks;

    public void Begin(GameSession session)
    {
        _session = session;
        _next = new(session);
    }

    public Pressure Read(int taps)
    {
        var seconds = Math.Max(_seconds, 1);
        return new(_guestSeconds / seconds, _mostGuests, _longestLine, taps / seconds * 60, _idleSeconds / seconds, _longestCalm);
    }

    protected override void OnUpdate()
    {
        var seconds = Time.Delta;
        while (_next != null && _marks.Count < _session.Targets.Target?.CurrentValue)
            _marks.Add(CoreHub.TimeTools.ModelTime);
        if (_next == null || seconds == 0 || _session.State != SessionState.Play || _session.IsFinished)
            return;
        _clients.Clear();
        _session.Clients.CopyClientsTo(_clients);
        var guests = _clients.Count(static client => client.CurrentWish is not null and not LeaveWishStep);
        _seconds += seconds;
        _guestSeconds += guests * seconds;
        _mostGuests = Math.Max(_mostGuests, guests);
        var line = _clients.Count(static client => client.CurrentWish is TableRequestWishStep && IsWaiting(client));
        _longestLine = Math.Max(_longestLine, line);
        if (_clients.Exists(IsWaiting) || _next.FindDirt() != null)
        {
            _calm = 0;
            return;
        }
        _idleSeconds += seconds;
        _calm += seconds;
        _longestCalm = Math.Max(_longestCalm, _calm);
    }

    /// <summary>True while the guest waits for the player, and loses patience.</summary>
    static bool IsWaiting(Client client) => client.CurrentWish is { IsAuxiliary: false, State: WishStep.WishState.Process };

    protected override void OnDestroy() => _next?.Dispose();
}
