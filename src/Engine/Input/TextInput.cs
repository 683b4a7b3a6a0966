namespace Engine;

/// <summary>What a text field needs of the system: the clipboard, and an input method while somebody writes.</summary>
public static class TextInput
{
    static string _ownClipboard = "";
    static InputField? _field;

    static TextInput() => GameLoop.OnReset(() => (_ownClipboard, _field) = ("", null));

    /// <summary>Reads the system's clipboard. Set by the window; without one, texts are only kept inside the game.</summary>
    internal static Func<string?>? ReadClipboard { get; set; }

    internal static Action<string>? WriteClipboard { get; set; }

    public static string Clipboard
    {
        get => ReadClipboard?.Invoke() ?? _ownClipboard;
        set
        {
            _ownClipboard = value;
            WriteClipboard?.Invoke(value);
        }
    }

    /// <summary>Where the player writes, in pixels from the lower left corner: input methods open their lists beside it.</summary>
    internal static Rect Area
    {
        get
        {
            if (!_field.IsAlive() || _field.Transform is not RectTransform area)
                return default;
            var bounds = area.ToWorldBounds(area.Rect);
            var camera = _field.GetInParents<Canvas>()?.ViewCamera;
            var (min, max) = (camera?.WorldToScreen(bounds.Min) ?? bounds.Min, camera?.WorldToScreen(bounds.Max) ?? bounds.Max);
            return Rect.FromCorners(new(min.X, min.Y), new(max.X, max.Y));
        }
    }

    internal static void Begin(InputField field)
    {
        var former = _field;
        _field = field;
        if (former.IsAlive())
            former.EndEditing();
        DeviceEvents.WantsText = true;
    }

    internal static void End(InputField field)
    {
        if (_field != field)
            return;
        _field = null;
        DeviceEvents.WantsText = false;
    }
}
