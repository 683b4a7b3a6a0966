using System.Linq;
using System.Reactive.Subjects;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Models;
using SVCore;

namespace Game.World;

/// <summary>Knows the restaurant that is open and its room, and opens another one.</summary>
public sealed class RestaurantContext : BaseDataContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;

    public enum LoadingStateEnum
    {
        /// <summary>The former restaurant is gone, and the new one is not there yet.</summary>
        BeforeLoad = 0,

        /// <summary>The restaurant is there with all its equipment.</summary>
        OnCompletion = 1,
    }

    const double LongestWaitForPictures = 30;   // seconds, which pass only when something is wrong with one

    readonly PlacementLoader _viewConfigurator = new();
    readonly Subject<RestaurantContext> _onBeforeLoad = new();
    readonly Subject<RestaurantContext> _onLoadingComplete = new();
    Task _loading = Task.CompletedTask;

    /// <summary>The number of the restaurant, counted from 1. -1 while none is open.</summary>
    public int Number { get; private set; } = -1;

    public RestaurantConfig? Config { get; private set; }

    public RestaurantView? View { get; private set; }

    /// <summary>The level that the player has to win next. It decides which equipment is there.</summary>
    static LevelId NextLevel => CoreHub.Models.TryGet<ProgressModel>(out var progress) ? progress.Current.Value : LevelId.First;

    /// <summary>The restaurant in which the player has to win his next level.</summary>
    public static int GetLatestRestaurantNumber() => NextLevel.Restaurant;

    public IWishListBuilder? GetWishBuilder() => Config?.WishListBuilder;

    /// <summary>Ends when no restaurant is being opened any more.</summary>
    public Task WaitForLoadingCompletionAsync() => _loading;

    /// <summary>Tells of each restaurant that is opened.</summary>
    /// <param name="notifyLoaded">True when a subscriber is also told of the restaurant that is open already.</param>
    public IObservable<RestaurantContext> ObserveLoading(LoadingStateEnum state, bool notifyLoaded = false)
    {
        var signal = state == LoadingStateEnum.BeforeLoad ? _onBeforeLoad : _onLoadingComplete;
        return notifyLoaded && Number >= 0 ? signal.StartWith(this) : signal;
    }

    /// <summary>
    /// Opens a restaurant with all its equipment, after all that were asked for before. A number without a restaurant changes nothing.
    /// </summary>
    public async Task LoadWorldAsync(int number, bool forceReload = false)
    {
        var before = _loading;
        var loaded = new TaskCompletionSource();
        _loading = loaded.Task;
        try
        {
            await before;
            if (IsDestroyed)
                return;
            var isOpen = number == Number && View.IsAlive() && !forceReload;
            if (!isOpen && !await OpenAsync(number))
                return;
            _onLoadingComplete.OnNext(this);
        }
        finally
        {
            loaded.SetResult();
        }
    }

    async Task<bool> OpenAsync(int number)
    {
        if (_databases.RestaurantDB.GetRestaurant(number) is not { } config)
            return false;
        CloseBefore(number);
        Number = number;
        Config = config;
        _onBeforeLoad.OnNext(this);
        if (await config.LoadTemplateAsync() is not { } template)
            throw new InvalidOperationException($"The restaurant {config.Id} has no room \"{config.TemplateKey}\".");
        if (IsDestroyed)
            return false;
        View = template.Copy(null, active: true).Get<RestaurantView>()!;
        View.Initialize();
        CoreHub.FloatingHintManager.WorldCamera = View.ZCamera?.Camera;
        await RefreshPlacementsAsync(PlacementState.All, waitForIntro: false);
        Assets.DropUnclaimed();   // what only the former restaurant had
        await WaitForPicturesAsync();
        return !IsDestroyed;
    }

    /// <summary>Closes the open restaurant. Its pictures are forgotten, unless the same one is opened again.</summary>
    void CloseBefore(int next)
    {
        var isAnother = next != Number && View.IsAlive();
        var former = isAnother ? View!.GetAllInChildren<SpriteRenderer>(includeInactive: true) : [];
        Clear();
        SpriteLibrary.Release(former.Select(static part => part.Sprite).OfType<Sprite>());
    }

    /// <summary>Ends when the room has all its pictures, so that nothing of it appears before the player's eyes.</summary>
    static async Task WaitForPicturesAsync()
    {
        var latest = Time.BootSeconds + LongestWaitForPictures;
        await Wait.Frames(2);   // in which the room asks for its pictures
        await Wait.Until(() => Graphics.IsWhole || Time.BootSeconds >= latest);
    }

    /// <inheritdoc cref="PlacementLoader.RefreshPlacementsAsync"/>
    public Task RefreshPlacementsAsync(PlacementState filter, bool waitForIntro)
    {
        if (View is not { } view || Config is not { } config)
            return Task.CompletedTask;
        return _viewConfigurator.RefreshPlacementsAsync(view, config.EquipmentDB, LevelHere, filter, waitForIntro);
    }

    /// <summary>
    /// The level whose equipment stands in this restaurant. In one that the player has finished everything is there, and in one to come
    /// what he will begin with.
    /// </summary>
    int LevelHere
    {
        get
        {
            var next = NextLevel;
            if (next.Restaurant > Number)
                return int.MaxValue;
            return next.Restaurant == Number ? next.Level : LevelId.First.Level;
        }
    }

    /// <inheritdoc cref="PlacementLoader.WaitForEquipmentUpgradeAsync"/>
    public Task WaitForEquipmentUpgradeAsync() => _viewConfigurator.WaitForEquipmentUpgradeAsync();

    /// <inheritdoc cref="PlacementLoader.GetViewPlacementsByCode"/>
    public void GetViewPlacementsByCode(EquipmentType code, ICollection<BaseViewPlacement> placements)
    {
        placements.Clear();
        if (View is { } view)
            _viewConfigurator.GetViewPlacementsByCode(view, code, placements);
    }

    /// <inheritdoc cref="PlacementLoader.GetViewPositionsByCode"/>
    public void GetViewPositionsByCode(EquipmentType code, ICollection<Vector3> positions)
    {
        positions.Clear();
        if (View is { } view)
            _viewConfigurator.GetViewPositionsByCode(view, code, positions);
    }

    /// <summary>Closes the restaurant, and releases its pictures.</summary>
    public void Clear()
    {
        Number = -1;
        if (View.IsAlive())
            View.SceneObject.DestroyNow();   // not with the end of the frame: the staff of two rooms must never be awake together
        View = null;
        Config?.ReleaseAssets();
        Config = null;
    }

    protected override void OnDestroy()
    {
        Clear();
        base.OnDestroy();
    }
}
