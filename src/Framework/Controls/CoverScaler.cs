using Engine;

namespace SVCore;

/// <summary>Scales a picture and everything on it, so that it covers this object's rectangle on a screen of any shape.</summary>
public sealed class CoverScaler : Behaviour
{
    public RectTransform? Picture;

    protected override void OnEnable() => Fit();

    protected override void OnRectChanged() => Fit();

    void Fit()
    {
        if (!Picture.IsAlive())
            return;
        var scale = ((RectTransform)Transform).Rect.Size / Picture.Rect.Size;
        Picture.LocalScale = new(Math.Max(scale.X, scale.Y));
    }
}
