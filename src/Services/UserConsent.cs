using Engine;

namespace Services;

public enum ConsentAnswer
{
    /// <summary>Nobody has asked the player yet.</summary>
    None = 0,
    Refused = 1,
    Given = 2,
}

/// <summary>
/// Whether the maker of the game may learn how it is played. The answer belongs to the person at this computer, not to the save, and can be
/// changed at any time.
/// </summary>
public static class UserConsent
{
    const string Key = "consent.analytics";

    static UserConsent() => GameLoop.OnReset(static () => Changed = null);

    public static event Action? Changed;

    public static ConsentAnswer Analytics => (ConsentAnswer)Preferences.GetInt(Key);

    public static void Answer(bool agrees)
    {
        var answer = agrees ? ConsentAnswer.Given : ConsentAnswer.Refused;
        if (answer == Analytics)
            return;
        Preferences.Set(Key, (int)answer);
        Preferences.Save();
        Changed?.Invoke();
    }
}
