using Engine;

namespace SVCore;

/// <summary>
/// The way to the account that the player has on this platform, and what becomes known of it. Whoever asks late for the player
/// is told at once.
/// </summary>
public static class PlatformOverlay
{
    public sealed class AvatarArgs(ulong id, int size, Sprite? avatar) : IEventArgs
    {
        public ulong Id { get; } = id;
        public int Size { get; } = size;
        public Sprite? Avatar { get; } = avatar;
    }

    public sealed class NameArgs(ulong id, string name) : IEventArgs
    {
        public ulong Id { get; } = id;
        public string Name { get; } = name;
    }

    static PlatformOverlay()
    {
        Begin();
        GameLoop.OnReset(Begin);
    }

    public static NamedEvent PlayerLoaded { get; private set; } = null!;

    public static EventChannel<AvatarArgs> AvatarLoaded { get; private set; } = null!;

    public static EventChannel<NameArgs> NameLoaded { get; private set; } = null!;

    public static EventChannel<NameArgs> FriendNameLoaded { get; private set; } = null!;

    public static IPlatformOverlay Overlay { get; private set; } = null!;

    static void Begin()
    {
        (PlayerLoaded, AvatarLoaded, NameLoaded, FriendNameLoaded) = (new(""), new(""), new(""), new(""));
        CoreEvents.TellLateSubscribers(PlayerLoaded);
        Overlay = new LocalOverlay();
    }
}
