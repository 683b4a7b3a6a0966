using Engine;
using SDL;
using static SDL.SDL3;

namespace Benchmarks.Drawing;

/// <summary>The least that any game has to do before its first picture: a window and a graphics context.</summary>
static unsafe class EmptyWindow
{
    public static void Run()
    {
        SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        var window = SDL_CreateWindow("Empty", 1280, 720, SDL_WindowFlags.SDL_WINDOW_OPENGL);
        var context = SDL_GL_CreateContext(window);
        SDL_GL_SwapWindow(window);
        StartTimes.Note("first picture");
        Log.Sink = line => Console.WriteLine(line.Text);
        StartTimes.Tell();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
    }
}
