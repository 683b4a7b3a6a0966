using Engine;
using Game.Config;

namespace Game.Tutorial;

/// <summary>One film, and the template that plays it. It is loaded when it is needed and let go afterwards.</summary>
public sealed class CutsceneConfig : IdentifiableScriptable
{
    [Authored] AssetReference<SceneObject> _template;
    [Authored] CutsceneTypeEnum _cutsceneType;
    AssetHandle<SceneObject>? _cutsceneHandle;

    public CutsceneTypeEnum CutsceneType => _cutsceneType;

    public Task<SceneObject?> LoadAsync() => (_cutsceneHandle is { IsValid: true } ? _cutsceneHandle : _cutsceneHandle = _template.LoadAsync()).Task;

    public void Release() => _cutsceneHandle?.Release();

    protected override void ClearRuntimeState() => _cutsceneHandle = null;
}

/// <summary>All films of the game.</summary>
public sealed class CutsceneDB : ScriptableDatabase<CutsceneConfig>
{
    public bool TryGetConfig(CutsceneTypeEnum type, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out CutsceneConfig? config) =>
        (config = DB.Find(film => film.CutsceneType == type)) != null;
}
