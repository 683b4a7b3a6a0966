using Engine;

namespace SVCore;

/// <summary>An account on the platform: the player's own, or a friend's.</summary>
public interface IPlatformProfile
{
    ulong Id { get; set; }

    string Name { get; set; }

    Sprite? Avatar { get; set; }

    int State { get; set; }
}

/// <summary>The platform on which the game was bought: the player's account there, and his friends.</summary>
public interface IPlatformOverlay
{
    void SetAvatar(Sprite? avatar);

    bool IsInitialized { get; }

    void Tick();

    IPlatformProfile LocalPlayer { get; }

    void Shutdown();

    /// <summary>Why <see cref="Initialize"/> has failed.</summary>
    string ErrorText { get; }

    IReadOnlyList<IPlatformProfile> Friends { get; }

    /// <summary>Connects to the platform. When that fails, the answer is false and the game goes on without it.</summary>
    bool Initialize();
}
