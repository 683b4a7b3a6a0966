using Engine;
using Newtonsoft.Json;
using SVCore;

namespace GameModels;

/// <summary>How large the player likes the picture on this device. The key for it counts as his choice too.</summary>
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
