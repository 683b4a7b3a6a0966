using System.Linq;
using Engine;
using Game.Equipment;
using Game.Level;
using SVCore;

namespace Game.World;

/// <summary>Plays what is always heard in a room. The more guests sit at its tables, the louder they talk and clatter.</summary>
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
        var guests = 0;
        var seats = 0;
        var session = GameSessionContext.Running?.Session;
        foreach (var table in _tables)
        {
            guests += session?.Tables.CountSeated(table.Id) ?? 0;
            seats += table.GetClientSlotsCount;
        }
        var wanted = seats == 0 ? 0 : (float)guests / seats;
        var step = Time.Delta / SecondsToFill;
        _talk = Math.Clamp(wanted, _talk - step, _talk + step);
        SoundSystem.SetParameter("Guests", _talk);
    }

    protected override void OnDisable()
    {
        _air.Stop(StopMode.AllowFadeout);
        SoundEventTools.StopAndRelease(ref _air, immediately: false);
    }
}
