using Engine;
using Game.Config;

namespace Game.Startup;

/// <summary>The way to what works in the background as long as the game runs. So far that is the configuration that comes with the game.</summary>
public static class AppServicesHost
{
    static ReactiveValue<GameConfig?> _config = new();

    static AppServicesHost() => GameLoop.OnReset(static () => _config = new());

    /// <summary>None before the first <see cref="UpdateConfigAsync"/>.</summary>
    public static IReadOnlyReactiveValue<GameConfig?> GameConfig => _config;

    public static IRemoteValues RemoteValues { get; } = new BuiltInValues();

    sealed class BuiltInValues : IRemoteValues
    {
        public IReadOnlyReactiveValue<float> IngameCameraScale { get; } = new ReactiveValue<float>(1);

        public IReadOnlyReactiveValue<int> WishBubblesVariant { get; } = new ReactiveValue<int>(1);
    }

    public static async Task UpdateConfigAsync()
    {
        var config = await BuiltInConfig.LoadAsync();
        GameConfigPostProcess.Apply(config);
        _config.Value = config;
    }
}
