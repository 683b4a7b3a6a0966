namespace Game.Equipment;

public enum TableSelectionMode
{
    Normal = 0,

    /// <summary>The player chooses a table for somebody who waits at the desk.</summary>
    Selection = 1,
}
