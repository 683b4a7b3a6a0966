using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Progression;

namespace Game.World;

/// <summary>Describes a restaurant: its name, its room, and the databases of what is in it.</summary>
public sealed class RestaurantConfig : IdentifiableScriptable, IContentCheck
{
    [Authored] LocalizedString _name;
    [Authored] AssetReference<SceneObject> _sceneTemplate;
    [Authored] ScriptableWishListBuilder _wishListBuilder = new RestaurantWishListBuilder();
    [Authored] AssetReference<ItemsDB> _itemsDB;
    [Authored] AssetReference<EquipmentDB> _equipmentDB;
    [Authored] AssetReference<EnhancementsDB> _enhancementsDB;
    [Authored] AssetReference<SceneObject> _preview;
    [Authored] MiniatureConfig _miniature = new();
    ItemsDB? _items;
    EquipmentDB? _equipment;
    EnhancementsDB? _enhancements;
    AssetHandle<SceneObject>? _restaurantHandle;

    public new LocalizedString Name => _name;

    /// <summary>The address of the room.</summary>
    public string TemplateKey => _sceneTemplate.Address;

    /// <summary>Decides what guests want here.</summary>
    public IWishListBuilder WishListBuilder => _wishListBuilder;

    // These databases are read when somebody first needs them, so that the start does not wait for restaurants that nobody enters.

    public ItemsDB ItemsDB => _items ??= _itemsDB.Load() ?? new();

    public EquipmentDB EquipmentDB => _equipment ??= _equipmentDB.Load() ?? new();

    public EnhancementsDB EnhancementsDB => _enhancements ??= _enhancementsDB.Load() ?? new();

    public AssetReference<SceneObject> Preview => _preview;

    public MiniatureConfig Miniature => _miniature;

    /// <summary>The music of this restaurant's levels. When it is not set, that of the first restaurant is played.</summary>
    [field: Authored]
    public EventReference Music { get; private set; }

    public Task<SceneObject?> LoadTemplateAsync() => (_restaurantHandle ??= _sceneTemplate.LoadAsync()).Task;

    public void CheckContent(Action<string> report)
    {
        if (_sceneTemplate.Load() is { } room)
            RoomCheck.Run(this, room);
    }

    /// <summary>Releases the room and all pictures of what is in it.</summary>
    public void ReleaseAssets()
    {
        _restaurantHandle?.Release();
        _restaurantHandle = null;
        if (_items != null)
            foreach (var item in _items)
                item.ReleaseViews();
        if (_equipment != null)
            foreach (var equipment in _equipment)
                equipment.ReleaseViews();
    }
}
