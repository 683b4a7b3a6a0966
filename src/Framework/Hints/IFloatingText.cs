namespace SVCore;

/// <summary>A hint that can say something.</summary>
public interface IFloatingText
{
    /// <param name="position">In the space of the interface's camera.</param>
    /// <param name="showTime">Seconds of real time.</param>
    void Show(string text, Vector3 position, float showTime);
}

/// <summary>A hint that can draw a trail behind it while it flies.</summary>
public interface ITrailedHint
{
    void ShowTrail();

    void HideTrail();
}
