using Engine;
using Game.Clients;
using Game.Level;

namespace DevTools;

/// <summary>Keeps the running level as full as any can get: the next guest comes soon while there are fewer than nine.</summary>
public sealed class Crowd : Behaviour
{
    public const int Guests = 9;
    const float SecondsBetweenGuests = 1;

    readonly List<Client> _guests = [];
    float _untilNext;

    protected override void OnUpdate()
    {
        if (GameSessionContext.Running is not { State: SessionState.Play, Session: { IsFinished: false } session })
            return;
        _guests.Clear();
        session.Clients.CopyClientsTo(_guests);
        _untilNext -= Time.Delta;
        if (_guests.Count >= Guests || _untilNext > 0)
            return;
        session.ForceSpawnClient();
        _untilNext = SecondsBetweenGuests;
    }
}
