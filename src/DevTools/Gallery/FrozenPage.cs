using System.Globalization;
using System.Linq;
using Engine;
using Game.Clients;

namespace DevTools.Gallery;

/// <summary>All guests side by side, frozen: "gallery/frozen#0.5" is half frozen, "gallery/frozen#0" not at all.</summary>
static class FrozenPage
{
    const int Columns = 20;

    [DrawnAs("gallery/frozen")]
    static void Show(string strength)
    {
        var t = strength == "" ? 1 : float.Parse(strength, CultureInfo.InvariantCulture);
        var camera = Drawables.AddCamera();
        camera.OrthographicSize = 7.5f;
        var guests = Assets.PathsIn("templates/people")
            .Where(static name => Assets.Template(name)?.Get<ClientView>() != null)
            .ToArray();
        for (var i = 0; i < guests.Length; i++)
        {
            var template = Assets.Template(guests[i])!;
            var frozen = template.GetInChildren<ClientAnimator>(true)!.FreezeColor;
            var figure = template.GetInChildren<FigureRenderer>(true)!;
            var guest = new SceneObject(guests[i]);
            guest.Transform.Position = new((i % Columns - (Columns - 1) / 2f) * 1.3f, 4.2f - i / Columns * 3.6f, 0);
            var shown = guest.Add<FigureRenderer>();
            shown.Data = figure.Data;
            shown.Saturation = 1 + t * (frozen.Saturation - 1);
            shown.Lightness = 1 + t * (frozen.Lightness - 1);
            shown.Color = Color.Lerp(Color.White, frozen.Tint, t);
        }
    }
}
