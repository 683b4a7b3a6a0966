using System.Collections.Concurrent;
using System.Reflection;

namespace SVCore;

/// <summary>Lets a context's method without parameters be called when the player does this action.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class GameHotkeyAttribute(InputActionType actionType, bool repeat = false) : Attribute
{
    static readonly ConcurrentDictionary<MethodInfo, GameHotkeyAttribute[]> _cache = new();

    public InputActionType ActionType { get; } = actionType;

    /// <summary>True calls the method again and again while the key is held.</summary>
    public bool Repeat { get; } = repeat;

    public static IReadOnlyList<GameHotkeyAttribute> GetAttributes(MethodInfo method) =>
        _cache.GetOrAdd(method, static m => [.. m.GetCustomAttributes<GameHotkeyAttribute>()]);
}
