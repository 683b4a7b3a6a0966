using Engine;
using Newtonsoft.Json;
using SVCore;

namespace GameModels;

/// <summary>Whether the player likes the game in full screen on this device. The key that switches it changes this setting too.</summary>
[ModelPhase(ModelPhase.Instant)]
public sealed class ScreenModel : SaveableModel
{
    [JsonProperty("FullScreen")] public readonly Property<bool> FullScreen = new();

    bool _isConnected;

    public override string StorageKey => "GameModels.ScreenModel";

    protected internal override void Initialize()
    {
        if (_isConnected)
            return;
        _isConnected = true;
        CoreHub.Events.OnGameEngineInitialize.AddListener(() =>
        {
            FullScreen.Subscribe(static isFull => Screen.IsFullScreen = isFull);
            Screen.FullScreenChanged += isFull => FullScreen.Value = isFull;
            return true;
        });
    }
}
