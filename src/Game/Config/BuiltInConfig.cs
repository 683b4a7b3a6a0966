using System.IO;
using Engine;
using Newtonsoft.Json;

namespace Game.Config;

/// <summary>The configuration that comes with the game. The build makes it from the tables in content/config/balance.</summary>
public static class BuiltInConfig
{
    public const string FileName = "built/GameConfig.json";

    /// <exception cref="IOException">The file is missing: the build has not run.</exception>
    public static GameConfig Load()
    {
        using var reader = new JsonTextReader(new StreamReader(DataFolders.ContentFile(FileName)));
        return JsonSerializer.CreateDefault().Deserialize<GameConfig>(reader) ?? throw new InvalidDataException($"{FileName} is empty.");
    }

    /// <summary>Loads the configuration on another thread.</summary>
    public static Task<GameConfig> LoadAsync() => Task.Run(Load);
}
