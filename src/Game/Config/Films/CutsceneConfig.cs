using System.Diagnostics.CodeAnalysis;
using Engine;
using Game.Models;

namespace Game.Config;

/// <summary>One film, and the template that plays it. It is loaded when it is needed and let go afterwards.</summary>
public sealed class CutsceneConfig : IdentifiableScriptable
{
    [Authored] AssetReference<SceneObject> _template;
    [Authored] CutsceneTypeEnum _cutsceneType;
    [Authored] LevelId _beforeLevel;
    AssetHandle<SceneObject>? _cutsceneHandle;

    public CutsceneTypeEnum CutsceneType => _cutsceneType;

    /// <summary>The film comes before the menu in which this level is offered for the first time. None when somebody else shows it.</summary>
    public LevelId BeforeLevel => _beforeLevel;

    public Task<SceneObject?> LoadAsync() => (_cutsceneHandle is { IsValid: true } ? _cutsceneHandle : _cutsceneHandle = _template.LoadAsync()).Task;

    public void Release() => _cutsceneHandle?.Release();

    protected override void ClearRuntimeState() => _cutsceneHandle = null;
}

/// <summary>All films of the game.</summary>
public sealed class CutsceneDB : ScriptableDatabase<CutsceneConfig>
{
    public bool TryGetConfig(CutsceneTypeEnum type, [NotNullWhen(true)] out CutsceneConfig? config) =>
        (config = DB.Find(film => film.CutsceneType == type)) != null;
}
