namespace Game.Boosts;

/// <summary>What the player taps to use a boost. Its icon flies into the level from there.</summary>
public interface IBoostSourceView
{
    /// <summary>Where the icon is, in the coordinates of the interface.</summary>
    Vector3 Position { get; }

    Vector2 Size { get; }

    /// <summary>Hides the icon until all who captured it have disposed what they got.</summary>
    IDisposable CaptureIcon();
}
