namespace SVCore;

/// <summary>A hint with a text.</summary>
public interface IFloatingText
{
    /// <param name="position">A point in the space of the interface's camera.</param>
    /// <param name="showTime">Seconds of real time for which the hint is shown.</param>
    void Show(string text, Vector3 position, float showTime);
}

/// <summary>A hint that can draw a trail behind it while it flies.</summary>
public interface ITrailedHint
{
    void ShowTrail();

    void HideTrail();
}
