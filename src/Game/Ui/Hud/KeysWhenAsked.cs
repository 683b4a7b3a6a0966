using Engine;
using Game.Level;

namespace Game.Ui;

/// <summary>
/// Keys reach the control beside it only while a lesson asks for a tap there. Otherwise they would have to pass it on every way through
/// the room.
/// </summary>
[Requires(typeof(Selectable))]
public sealed class KeysWhenAsked : Behaviour
{
    protected override void OnUpdate() => Get<Selectable>()!.Navigable = InputLockFilter.IsExclusive;
}
