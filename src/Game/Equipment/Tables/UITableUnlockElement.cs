using Binding;
using SVCore;

namespace Game.Equipment;

/// <summary>Hangs over a table that the player has to open, and tells how long it stays open.</summary>
public sealed class UITableUnlockElement : UIFloatingHint
{
    public readonly BoolProperty IsLocked = new();
    public readonly StringProperty UnlockedTimer = new();

    /// <summary>The id of the table.</summary>
    public new string Id { get; set; } = "";

    /// <summary>The player has tapped the lock. Tells the id of the table.</summary>
    public event Action<string>? OnClick;

    public void ButtonClickHandler() => OnClick?.Invoke(Id);
}
