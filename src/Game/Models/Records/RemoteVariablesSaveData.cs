using Game.Background;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Models;

/// <summary>The last values that the server has sent. The next start begins with them, with or without a connection.</summary>
public sealed class RemoteVariablesSaveData : TypedStorageFrontend<RemoteVariablesSaveData>
{
    [JsonProperty("container")] public RemoteVariablesContainer Variables { get; private set; } = new();

    public override string StorageKey => "remote_variables";

    public void SetVariables(RemoteVariablesContainer variables)
    {
        Variables = variables;
        SetDirty(true);
    }

    public override void ResetToDefaults() => Variables = new();

    protected override void OnAfterLoad()
    {
        base.OnAfterLoad();
        Variables ??= new();   // "null" may have been saved
    }
}
