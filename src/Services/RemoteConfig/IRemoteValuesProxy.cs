using System.Diagnostics.CodeAnalysis;

namespace Services.RemoteConfig;

/// <summary>The game's side: it says what its values are usually, and hears when there are others.</summary>
public interface IRemoteValuesProxy
{
    void OnConfigUpdated(IRemoteValuesProvider provider);

    IReadOnlyDictionary<string, object> GetDefaults();
}

public interface IRemoteValuesProvider
{
    /// <exception cref="FormatException">The value is not of this type.</exception>
    /// <exception cref="KeyNotFoundException">No value can be of this type.</exception>
    bool TryGetValue(string key, Type type, [NotNullWhen(true)] out object? value);
}
