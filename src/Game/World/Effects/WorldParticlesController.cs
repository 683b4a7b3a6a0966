using Engine;
using Game.Config;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.EnumExtensions;

namespace Game.World;

/// <summary>Plays effects in the room. They are made ahead, so that playing one costs nothing.</summary>
public sealed class WorldParticlesController : BaseDataContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;

    const int PreAllocatedInPlaceParticlesCount = 20;

    readonly Dictionary<WorldParticleTypeEnum, TemplatePool<ParticlesWorldView>> _particlesPools = [];
    readonly List<AssetHandle<SceneObject>> _templates = [];   // the pools go on copying them
    SceneObject _root = null!;

    /// <summary>Plays an effect, unless it is not loaded yet. Ends when nothing of the effect is seen any more.</summary>
    public async Task PlayAsync(WorldParticleTypeEnum type, Vector3 position)
    {
        if (!_particlesPools.TryGetValue(type, out var pool))
            return;
        var effect = pool.Take(position, Quaternion.Identity, activate: true);
        effect.Show();
        await effect.WaitFinishAsync();
        pool.Return(effect);
    }

    protected override void OnWake()
    {
        base.OnWake();
        _root = UtilsSceneObject.GetPermanent("ParticlesPool");
        PrewarmAsync().Forget();
    }

    async Task PrewarmAsync()
    {
        foreach (var type in EnumTools<WorldParticleTypeEnum>.Values)
        {
            try
            {
                await CreatePoolAsync(type);
            }
            catch (Exception e)
            {
                Prod.LogException(e);   // the others play all the same
            }
        }
    }

    async Task CreatePoolAsync(WorldParticleTypeEnum type)
    {
        if (_databases.WorldParticlesDB.Get(type) is not { } asset)
            return;
        var template = asset.LoadAsync();
        _templates.Add(template);
        var effect = (await template.Task)?.Get<ParticlesWorldView>();
        if (effect == null || IsDestroyed)
            return;
        var poolRoot = new SceneObject(type.ToString(), _root.Transform).Transform;
        _particlesPools.Add(type, new(poolRoot, effect, PreAllocatedInPlaceParticlesCount));
    }

    protected override void OnDestroy()
    {
        if (_root.IsAlive())
            _root.Destroy();
        foreach (var template in _templates)
            template.Release();
        base.OnDestroy();
    }
}
