using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

/// <summary>
/// A group of sprites that hardly ever change, such as the walls of a room. They are painted into one picture of the screen's own pixels,
/// which stands for them until one of them or the view changes. While they change, they are drawn one by one.
/// </summary>
public sealed unsafe class StillGroup : SortingGroup
{
    static readonly Listener _listener = new();

    RenderTexture? _picture;
    PicturePart[] _parts = [];
    ulong _lastLook, _paintedLook;

    protected internal override void Draw(DrawContext context)
    {
        if (!context.UsesParts)
        {
            base.Draw(context);
            return;
        }
        var look = _listener.Hear(Members, context);
        if (look == 0)
            return;   // a camera for other things
        if (look != _paintedLook && look == _lastLook)
            Paint(context, look);
        _lastLook = look;
        if (look == _paintedLook)
            context.DrawScreen(_picture!.Sprite.Picture.Page!, _parts);
        else
            base.Draw(context);
    }

    void Paint(DrawContext context, ulong look)
    {
        if (_picture?.Size != context.Size)
        {
            _picture?.Dispose();
            _picture = new((int)context.Size.X, (int)context.Size.Y) { IsExact = true };
        }
        _picture.Draw(to =>
        {
            to.Clear(default);
            Members.Draw(to, context.Camera!);
        });
        using var pixels = _picture.ReadPixels();
        _parts = PicturePart.Find((uint*)pixels.GetPixels(), pixels.Width, pixels.Height, pixels.Width, default);
        _paintedLook = look;
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        _picture?.Dispose();
        _picture = null;
        _lastLook = 0;
        _paintedLook = 0;
    }

    /// <summary>
    /// Listens to what the members would draw, and draws nothing itself: so the group knows whether it would look as before.
    /// </summary>
    sealed class Listener : DrawContext
    {
        readonly SKCanvas _nowhere = new SKNoDrawCanvas(1, 1);
        ulong _look;

        internal override bool UsesParts => false;

        public ulong Hear(DrawList members, DrawContext context)
        {
            Attach(_nowhere, context.Size);
            _look = 0;
            members.Draw(this, context.Camera!);
            Flush();
            return _look;
        }

        internal override void Submit(
            AtlasPage? page, ReadOnlySpan<Vector2> positions, ReadOnlySpan<Vector2> texture,
            ReadOnlySpan<uint> colors, ReadOnlySpan<ushort> indices)
        {
            Note<int>([RuntimeHelpers.GetHashCode(page), RuntimeHelpers.GetHashCode(ShadeFilter)]);
            Note(positions);
            Note(texture[..positions.Length]);
            Note(colors[..positions.Length]);
        }

        void Note<T>(ReadOnlySpan<T> drawn) where T : unmanaged => _look = Fingerprint.Of(MemoryMarshal.AsBytes(drawn), _look);
    }
}
