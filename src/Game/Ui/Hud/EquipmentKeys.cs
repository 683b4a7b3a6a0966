using Engine;
using Game.World;

namespace Game.Ui;

/// <summary>Lets keys and controllers tap the equipment of the room: arrow keys lead from piece to piece, and to the buttons around.</summary>
public sealed class EquipmentKeys : Behaviour
{
    readonly List<EquipmentKey> _keys = [];

    protected override void OnLateUpdate()
    {
        var placements = RestaurantView.View?.Placements ?? [];
        while (_keys.Count < placements.Length)
            _keys.Add(new SceneObject("Key", Transform, typeof(RectTransform), typeof(EquipmentKey)).Get<EquipmentKey>()!);
        for (var i = 0; i < _keys.Count; i++)
            _keys[i].Follow(i < placements.Length ? placements[i].ShownView : null);
    }
}
