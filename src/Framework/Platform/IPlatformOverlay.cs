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

/// <summary>What the game asks of the platform's own layer.</summary>
public interface IPlatformOverlay
{
    void SetAvatar(Sprite? avatar);

    bool IsInitialized { get; }

    void Tick();

    IPlatformProfile LocalPlayer { get; }

    void Shutdown();

    /// <summary>Why it could not start.</summary>
    string ErrorText { get; }

    IReadOnlyList<IPlatformProfile> Friends { get; }

    /// <summary>False when the platform does not answer; the game goes on without it.</summary>
    bool Initialize();
}
