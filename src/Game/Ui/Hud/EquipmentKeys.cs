using Engine;
using Game.Equipment;
using Game.World;

namespace Game.Ui;

/// <summary>
/// Lets keys and controllers tap the equipment of the room: arrow keys lead from piece to piece, and to the buttons around.
/// </summary>
public sealed class EquipmentKeys : Behaviour
{
    const int DeskOrder = -1;   // keys begin there, as every visit does

    readonly List<EquipmentKey> _keys = [];

    protected override void OnLateUpdate()
    {
        var placements = RestaurantView.View?.Placements ?? [];
        while (_keys.Count < placements.Length)
            _keys.Add(new SceneObject("Key", Transform, typeof(RectTransform), typeof(EquipmentKey)).Get<EquipmentKey>()!);
        for (var i = 0; i < _keys.Count; i++)
        {
            if (i >= placements.Length || placements[i] is ReceptionViewPlacement { SharedDesk: not null })
                _keys[i].Follow(null);
            else if (placements[i] is ReceptionViewPlacement desk)
                Follow(_keys[i], FindBusyHalf(desk, placements));
            else
                _keys[i].Follow(placements[i].ShownView);
            _keys[i].KeyOrder = i < placements.Length && placements[i] is ReceptionViewPlacement ? DeskOrder : 0;
        }
    }

    static void Follow(EquipmentKey key, ReceptionViewPlacement desk) => key.Follow(desk.ShownView, desk.Guest);

    /// <summary>Two placements can share a desk, which has one button then. It belongs to the half where a guest pays.</summary>
    static ReceptionViewPlacement FindBusyHalf(ReceptionViewPlacement desk, BaseViewPlacement[] placements)
    {
        foreach (var placement in placements)
            if (placement is ReceptionViewPlacement { Guest: not null } half && half.SharedDesk == desk)
                return half;
        return desk;
    }
}
