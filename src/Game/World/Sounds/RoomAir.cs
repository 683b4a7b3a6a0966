using System.Linq;
using Engine;
using Game.Equipment;
using Game.Level;
using SVCore;

namespace Game.World;

/// <summary>What is heard outside a room and hums inside. Its guests talk and clatter, the more of them sit at tables.</summary>
[Requires(typeof(RestaurantView))]
public sealed class RoomAir : Behaviour
{
    const float SecondsToFill = 5;   // talk does not begin at once

    public EventReference Sound;

    TableViewPlacement[] _tables = [];
    EventInstance _air;
    float _talk;

    protected override void OnStart() => _tables = [.. Get<RestaurantView>()!.Placements.OfType<TableViewPlacement>()];

    protected override void OnEnable() => _air = SoundController.Instance?.CreateSoundEvent(Sound, start: true) ?? default;

    protected override void OnUpdate()
    {
        var (guests, seats) = (0, 0);
        var session = GameSessionContext.Running?.Session;
        foreach (var table in _tables)
        {
            guests += session?.Tables.CountSeated(table.Id) ?? 0;
            seats += table.GetClientSlotsCount;
        }
        var (wanted, step) = (seats == 0 ? 0 : (float)guests / seats, Time.Delta / SecondsToFill);
        _talk = Math.Clamp(wanted, _talk - step, _talk + step);
        SoundSystem.SetParameter("Guests", _talk);
    }

    protected override void OnDisable()
    {
        _air.Stop(StopMode.AllowFadeout);
        SoundEventTools.StopAndRelease(ref _air, immediately: false);
    }
}
