using System.Collections.Concurrent;
using System.Linq;
using System.Threading;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;
using static SDL.SDL3;

namespace Benchmarks.Drawing;

/// <summary>
/// Draws the same pictures with the sprite batch of a framework for small games: its usual way, from one atlas without
/// mipmaps, into a window of its own. It lives on its own thread, for a thread has one graphics context.
/// </summary>
sealed unsafe class SpriteBatchRival
{
    const int AtlasWidth = 8192;

    readonly record struct Sprite(Microsoft.Xna.Framework.Vector2 Corner, Rectangle Source, Color Color, float Turn,
        Microsoft.Xna.Framework.Vector2 Scale);

    readonly BlockingCollection<Action> _work = [];
    readonly SemaphoreSlim _done = new(0);
    readonly Microsoft.Xna.Framework.Game _game = new();
    readonly GraphicsDeviceManager _card;
    readonly delegate* unmanaged<void> _finish = (delegate* unmanaged<void>)SDL_GL_GetProcAddress("glFinish");
    Sprite[] _sprites = [];
    SpriteBatch? _batch;
    Texture2D? _atlas;

    public SpriteBatchRival()
    {
        _card = new(_game) { PreferredDepthStencilFormat = DepthFormat.None, SynchronizeWithVerticalRetrace = false };
        new Thread(() =>
        {
            foreach (var work in _work.GetConsumingEnumerable())
            {
                work();
                _done.Release();
            }
        }) { IsBackground = true }.Start();
        Run(_game.RunOneFrame);
    }

    /// <summary>From now on it draws this frame.</summary>
    public void Take(FrameContents frame)
    {
        var places = new Dictionary<Engine.AtlasPage, SKPointI>();
        using var pixels = LayOut(frame.Pages, places);
        _sprites = [.. frame.Pictures.Select(p => Read(p, places[p.Page]))];
        Run(() =>
        {
            (_card.PreferredBackBufferWidth, _card.PreferredBackBufferHeight) = ((int)frame.Size.X, (int)frame.Size.Y);
            _card.ApplyChanges();
            _game.RunOneFrame();   // in which the window takes its new size
            _batch ??= new(_game.GraphicsDevice);
            _atlas?.Dispose();
            _atlas = new(_game.GraphicsDevice, pixels.Width, pixels.Height);
            _atlas.SetData(pixels.GetPixelSpan().ToArray());
        });
    }

    public void Draw(Times times) => Run(() => times.Add(DrawNow));

    void Run(Action work)
    {
        _work.Add(work);
        _done.Wait();
    }

    void DrawNow()
    {
        _game.GraphicsDevice.Clear(Color.Black);
        _batch!.Begin(SpriteSortMode.Deferred, BlendState.AlphaBlend, SamplerState.LinearClamp, DepthStencilState.None,
            RasterizerState.CullNone);
        foreach (ref readonly var s in _sprites.AsSpan())
            _batch.Draw(_atlas, s.Corner, s.Source, s.Color, s.Turn, default, s.Scale, SpriteEffects.None, 0);
        _batch.End();
        _finish();
    }

    static Sprite Read(in FrameContents.Placed p, SKPointI page)
    {
        var width = Math.Max(1, (int)MathF.Round(p.Source.Width));
        var height = Math.Max(1, (int)MathF.Round(p.Source.Height));
        var source = new Rectangle(page.X + (int)p.Source.Left, page.Y + (int)p.Source.Top, width, height);
        var isMirrored = p.Right.X * p.Down.Y < p.Right.Y * p.Down.X;
        var argb = new SKColor(p.Color);
        var color = Color.FromNonPremultiplied(argb.Red, argb.Green, argb.Blue, argb.Alpha);
        return new(new(p.Corner.X, p.Corner.Y), source, color, MathF.Atan2(p.Right.Y, p.Right.X),
            new(p.Right.Length() / source.Width, p.Down.Length() / source.Height * (isMirrored ? -1 : 1)));
    }

    /// <summary>All pages of the frame on one, row by row.</summary>
    static SKBitmap LayOut(IEnumerable<Engine.AtlasPage> pages, Dictionary<Engine.AtlasPage, SKPointI> places)
    {
        var x = 0;
        var y = 0;
        var rowHeight = 0;
        foreach (var page in pages.OrderByDescending(p => p.Image.Height))
        {
            if (x + page.Image.Width > AtlasWidth)
            {
                x = 0;
                y += rowHeight;
                rowHeight = 0;
            }
            places[page] = new(x, y);
            x += page.Image.Width;
            rowHeight = Math.Max(rowHeight, page.Image.Height);
        }
        var atlas = new SKBitmap(new SKImageInfo(AtlasWidth, y + rowHeight, SKColorType.Rgba8888, SKAlphaType.Premul));
        foreach (var (page, place) in places)
        {
            var size = atlas.Info with { Width = page.Image.Width, Height = page.Image.Height };
            page.Image.ReadPixels(size, atlas.GetAddress(place.X, place.Y), atlas.RowBytes, 0, 0);
        }
        return atlas;
    }
}
