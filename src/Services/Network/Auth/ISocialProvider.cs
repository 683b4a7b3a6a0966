namespace Services.Network;

/// <summary>Signs the player in at one outside service.</summary>
public interface ISocialProvider
{
    SocialNetwork Network { get; }

    /// <summary>Calls back once, with the profile or with none.</summary>
    void Login(Action<bool, SocialProfile?> callback);

    void Tick();

    /// <summary>True when the service can be used on this device.</summary>
    bool IsAvailable { get; }

    /// <summary>True when the service can sign the player in at the start without asking him.</summary>
    bool SupportsAutoLogin { get; }
}
