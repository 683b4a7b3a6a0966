using Game.Level;

namespace Game.Equipment;

/// <summary>Guests serve themselves from plates that the waiter fills.</summary>
public sealed class BuffetStation : StationBase
{
    protected override void OnInit() { }
}
