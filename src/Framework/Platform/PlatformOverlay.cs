using Engine;

namespace SVCore;

/// <summary>
/// The way to the platform on which the game was bought. It tells when names and pictures of the player and his friends are known; who
/// subscribes after the player was loaded is told at once.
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
        PlayerLoaded = new("");
        AvatarLoaded = new("");
        NameLoaded = new("");
        FriendNameLoaded = new("");
        CoreEvents.TellLateSubscribers(PlayerLoaded);
        Overlay = new LocalOverlay();
    }
}
