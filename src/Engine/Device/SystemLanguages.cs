using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine;

/// <summary>The languages that the player has told his system he reads.</summary>
public static unsafe class SystemLanguages
{
    /// <summary>Codes such as "de", the dearest first. None when the system does not say.</summary>
    public static IReadOnlyList<string> Codes
    {
        get
        {
            int count;
            var locales = SDL_GetPreferredLocales(&count);
            if (locales == null)
                return [];
            var codes = new List<string>(count);
            for (var i = 0; i < count; i++)
                codes.Add(Marshal.PtrToStringUTF8((nint)locales[i]->language) ?? "");
            SDL_free(locales);
            return codes;
        }
    }
}
