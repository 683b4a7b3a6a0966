using Engine;
using Game.Config;

namespace Game.Equipment;

/// <summary>A level of a piece of equipment. Its pictures are loaded when somebody first asks for them.</summary>
[Authored]
public abstract class EquipmentConfigLevel : IEquipmentLevel, IViewSource
{
    [Authored] AssetReference<Sprite> _iconReference;
    [Authored] AssetReference<SceneObject> _viewReference;
    [Authored] int _restaurantLevelLock;
    AssetHandle<Sprite>? _iconHandle;
    AssetHandle<SceneObject>? _viewHandle;

    public int RestaurantLevelLock { get => _restaurantLevelLock; set => _restaurantLevelLock = value; }

    internal AssetReference<SceneObject> ViewReference => _viewReference;

    /// <summary>Loads the icon, which is the same for all sizes.</summary>
    public Task<Sprite?> LoadIcon(IconSize size = IconSize.Small) => Load(_iconReference, ref _iconHandle);

    public Task<SceneObject?> LoadViewTemplateAsync() => Load(_viewReference, ref _viewHandle);

    public void ReleaseViews()
    {
        _iconHandle?.Release();
        _viewHandle?.Release();
        _iconHandle = null;
        _viewHandle = null;
    }

    static Task<T?> Load<T>(AssetReference<T> reference, ref AssetHandle<T>? handle) where T : EngineObject
    {
        if (!reference.IsSet)
            return Task.FromResult<T?>(null);
        handle ??= reference.LoadAsync();
        return handle.Task;
    }
}
