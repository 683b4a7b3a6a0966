namespace Game.Level;

/// <summary>What a session is there for.</summary>
public enum SessionState
{
    Undefined = 0,

    /// <summary>The restaurant idles behind the menu.</summary>
    Hold = 1,

    /// <summary>A level is played.</summary>
    Play = 2,
}
