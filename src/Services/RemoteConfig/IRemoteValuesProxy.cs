using System.Diagnostics.CodeAnalysis;

namespace Services.RemoteConfig;

/// <summary>The game's side of the remote configuration: it has the defaults, and is told when there are other values.</summary>
public interface IRemoteValuesProxy
{
    void OnConfigUpdated(IRemoteValuesProvider provider);

    IReadOnlyDictionary<string, object> GetDefaults();
}

public interface IRemoteValuesProvider
{
    /// <exception cref="FormatException">The value is not of this type.</exception>
    /// <exception cref="KeyNotFoundException">Values cannot be read as this type.</exception>
    bool TryGetValue(string key, Type type, [NotNullWhen(true)] out object? value);
}
