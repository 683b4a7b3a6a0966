namespace Game.World;

/// <summary>Somebody in the room who can be tapped: a guest, or one of the staff.</summary>
public interface ITappable
{
    /// <summary>True while a tap on him does something for somebody. Then it is for him, whatever stands behind him.</summary>
    bool TakesTaps { get; }

    /// <summary>Hands a tap on to the equipment that can do something for him, if there is any.</summary>
    /// <returns>False when no equipment ever does, so that whoever stands behind him can have the tap.</returns>
    bool HearTap();
}
