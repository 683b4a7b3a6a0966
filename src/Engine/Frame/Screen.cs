namespace Engine;

/// <summary>The picture that the player sees, in its own pixels.</summary>
public static class Screen
{
    static bool _isFullScreen;

    static Screen() => GameLoop.OnReset(static () => (FullScreenChanged, FullScreenWish) = (null, null));

    public static int Width { get; private set; } = 1280;
    public static int Height { get; private set; } = 720;

    /// <summary>Dots per inch; never 0.</summary>
    public static float Dpi { get; private set; } = 96;

    public static Vector2 Size => new(Width, Height);

    /// <summary>The part of the screen that nothing covers. On a desktop the whole window, unless a developer simulates a notch.</summary>
    public static Rect SafeArea => new(Insets.X, Insets.Y, Width - Insets.X - Insets.Z, Height - Insets.Y - Insets.W);

    /// <summary>The edges that a simulated notch covers: left, bottom, right, top.</summary>
    public static Vector4 Insets { get; set; }

    /// <summary>Whether the game fills the display. The window follows with its next frame; without one nobody can change that.</summary>
    public static bool IsFullScreen
    {
        get => _isFullScreen;
        set => FullScreenWish = value;
    }

    /// <summary>Called when the game begins or ceases to fill the display, also when the player has pressed the key for it.</summary>
    public static event Action<bool>? FullScreenChanged;

    internal static bool? FullScreenWish { get; set; }

    internal static void NoteFullScreen(bool isFull)
    {
        if (_isFullScreen == isFull)
            return;
        _isFullScreen = isFull;
        FullScreenChanged?.Invoke(isFull);
    }

    public static void SetSize(int width, int height, float dpi = 96)
    {
        (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
        Dpi = dpi > 0 ? dpi : 96;
    }
}
