using System.Diagnostics.CodeAnalysis;
using Engine;
using Game.Models;

namespace Game.Config;

/// <summary>A film, and the template that plays it. The template is loaded when it is needed and let go afterwards.</summary>
public sealed class CutsceneConfig : IdentifiableScriptable
{
    [Authored] AssetReference<SceneObject> _template;
    [Authored] CutsceneTypeEnum _cutsceneType;
    [Authored] LevelId _beforeLevel;
    AssetHandle<SceneObject>? _cutsceneHandle;

    public CutsceneTypeEnum CutsceneType => _cutsceneType;

    /// <summary>The film plays before the menu that offers this level for the first time. 0-0 when somebody else plays it.</summary>
    public LevelId BeforeLevel => _beforeLevel;

    public Task<SceneObject?> LoadAsync()
    {
        if (_cutsceneHandle is not { IsValid: true })
            _cutsceneHandle = _template.LoadAsync();
        return _cutsceneHandle.Task;
    }

    public void Release() => _cutsceneHandle?.Release();

    protected override void ClearRuntimeState() => _cutsceneHandle = null;
}

/// <summary>All films of the game.</summary>
public sealed class CutsceneDB : ScriptableDatabase<CutsceneConfig>
{
    public bool TryGetConfig(CutsceneTypeEnum type, [NotNullWhen(true)] out CutsceneConfig? config)
    {
        config = DB.Find(film => film.CutsceneType == type);
        return config != null;
    }
}
