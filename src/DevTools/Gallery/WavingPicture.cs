using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: a picture that waves like a flag. Its triangles are made anew for every frame.</summary>
public sealed class WavingPicture : Graphic
{
    const int Columns = 16;
    const float Speed = 4, Waves = 7, Height = 0.07f;   // radians a second and over the width; a part of the height

    [Authored] Sprite? _sprite = null;

    protected override Sprite? MeshSprite => _sprite;

    protected override void OnUpdate() => SetVerticesDirty();

    protected override void BuildMesh(GraphicMesh mesh)
    {
        var area = Area.Rect;
        for (var i = 0; i <= Columns; i++)
        {
            // Held on the left, free on the right; lighter where it turns towards the light.
            var along = (float)i / Columns;
            var (wave, slope) = MathF.SinCos(along * Waves - (float)(Time.UnscaledNow * Speed));
            var (x, y) = (area.X + along * area.Width, wave * along * area.Height * Height);
            var light = 0.9f - 0.1f * slope * along;
            var color = Color * new Color(light, light, light);
            mesh.AddVertex(new(x, area.Y + y), color, new(along, 0));
            mesh.AddVertex(new(x, area.YMax + y), color, new(along, 1));
            if (i == 0)
                continue;
            mesh.AddTriangle(i * 2 - 2, i * 2 - 1, i * 2);
            mesh.AddTriangle(i * 2 - 1, i * 2 + 1, i * 2);
        }
    }
}
