using Engine;
using Game.Config;
using SVCore;

namespace Game.Ui;

/// <summary>Loads one film after the other and owns the one that is in the scene.</summary>
public sealed class CutsceneContext : BaseDataContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;
    Task _loading = Task.CompletedTask;

    public CutsceneConfig? Config { get; private set; }

    public CutsceneView? View { get; private set; }

    public Task WaitForLoadCompletionAsync() => _loading;

    /// <summary>Waits for a film that is still being loaded. One that the game does not have changes nothing.</summary>
    public Task LoadAsync(CutsceneTypeEnum type) => _loading = LoadAfterAsync(_loading, type);

    async Task LoadAfterAsync(Task previous, CutsceneTypeEnum type)
    {
        await previous;
        if (!this.IsAlive() || !_databases.CutsceneDB.TryGetConfig(type, out var config))
            return;
        Clear();
        Config = config;
        try
        {
            var template = await config.LoadAsync();
            // While it was loaded, the film may have been left.
            if (this.IsAlive() && Config == config)
                View = template?.Copy().Get<CutsceneView>();
        }
        catch (Exception error)
        {
            Log.Exception(error, this);   // the next film can still come
        }
    }

    public void Clear()
    {
        if (View.IsAlive())
            View.SceneObject.Destroy();
        Config?.Release();
        View = null;
        Config = null;
    }

    protected override void OnDestroy()
    {
        Clear();
        base.OnDestroy();
    }
}
