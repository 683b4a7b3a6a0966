using Engine;

namespace SVCore;

/// <summary>Words that rise where something happened, and never stand partly outside the screen.</summary>
public sealed class FloatingText : FloatingHint, IFloatingText
{
    /// <summary>The point of the hint at which the words stand. Without it they may leave the screen.</summary>
    public Transform? ScreenBoundZeroPivot;

    public Text? Text;

    public void Show(string text, Vector3 position, float showTime)
    {
        Text?.Content = text;
        Show(position, showTime);
        Clamp();
    }

    /// <summary>Moves the hint until all of its words are on the screen.</summary>
    public void Clamp()
    {
        if (!ScreenBoundZeroPivot.IsAlive() || Text == null || UiCamera is not { } camera)
            return;
        var pixelsPerUnit = camera.PixelSize.Y / (camera.OrthographicSize * 2);
        var scale = Text.Transform.WorldScale * pixelsPerUnit;
        var size = Text.GetPreferredSize() * new Vector2(scale.X, scale.Y);
        var pivot = camera.WorldToScreen(ScreenBoundZeroPivot.Position);
        var corner = new Vector2(pivot.X, pivot.Y) - size * Text.Area.Pivot;
        var move = new Vector2(Inside(corner.X, camera.PixelSize.X - size.X), Inside(corner.Y, camera.PixelSize.Y - size.Y));
        if (move != Vector2.Zero)
            Transform.Position += new Vector3(move / pixelsPerUnit, 0);

        static float Inside(float at, float most) => at > most ? most - at : Math.Max(-at, 0);
    }
}

/// <summary>Words that keep their place, even where the screen ends.</summary>
public sealed class WorldFloatingText : FloatingHint, IFloatingText
{
    public Text? Text;

    public void Show(string text, Vector3 position, float showTime)
    {
        Text?.Content = text;
        Show(position, showTime);
    }
}

/// <summary>Words that always stand in the middle of the screen.</summary>
public sealed class ScreenFloatingText : FloatingHint, IFloatingText
{
    public Text? Text;

    public void Show(string text, Vector3 position, float showTime)
    {
        Text?.Content = text;
        Show(UiCamera?.ViewportToWorld(new(0.5f, 0.5f, 0)) ?? Vector3.Zero, showTime);
    }
}
