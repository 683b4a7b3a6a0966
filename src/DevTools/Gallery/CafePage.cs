using Engine;
using SVCore;

namespace DevTools.Gallery;

/// <summary>An evening in the café, with the music of a level.</summary>
static class CafePage
{
    [DrawnAs("gallery/alive")]
    static void Show() => Assets.Template("templates/gallery/alive")!.Copy().Get<SoundMonoInstance>()!.PlaySound();
}
