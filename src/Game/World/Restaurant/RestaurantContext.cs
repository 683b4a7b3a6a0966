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

/// <summary>Has the restaurant that is open, and opens another one. Whoever needs its room asks here.</summary>
public sealed class RestaurantContext : BaseDataContext
{
    public enum LoadingStateEnum
    {
        /// <summary>The former restaurant is gone, the new one is not there yet.</summary>
        BeforeLoad = 0,

        /// <summary>All equipment stands there.</summary>
        OnCompletion = 1,
    }

    const double LongestWaitForPictures = 30;   // seconds, which pass only when something is wrong with one

    readonly PlacementLoader _viewConfigurator = new();
    readonly Subject<RestaurantContext> _onBeforeLoad = new(), _onLoadingComplete = new();
    Task _loading = Task.CompletedTask;

    /// <summary>Counted from 1; -1 while none is open.</summary>
    public int Number { get; private set; } = -1;

    public RestaurantConfig? Config { get; private set; }

    public RestaurantView? View { get; private set; }

    /// <summary>The one that the player has to win. It decides which equipment is there.</summary>
    static LevelId NextLevel => CoreHub.Models.TryGet<ProgressModel>(out var progress) ? progress.Current.Value : LevelId.First;

    /// <summary>The one in which the player is now.</summary>
    public static int GetLatestRestaurantNumber() => NextLevel.Restaurant;

    public IWishListBuilder? GetWishBuilder() => Config?.WishListBuilder;

    /// <summary>Ends when nothing is being loaded, or waits for it.</summary>
    public Task WaitForLoadingCompletionAsync() => _loading;

    /// <param name="notifyLoaded">An open restaurant is told to whoever subscribes.</param>
    public IObservable<RestaurantContext> ObserveLoading(LoadingStateEnum state, bool notifyLoaded = false)
    {
        var signal = state == LoadingStateEnum.BeforeLoad ? _onBeforeLoad : _onLoadingComplete;
        return notifyLoaded && Number >= 0 ? signal.StartWith(this) : signal;
    }

    /// <summary>
    /// Opens a restaurant with all its equipment. One after the other: whoever asked last has his restaurant in the end.
    /// A number without a restaurant changes nothing.
    /// </summary>
    public async Task LoadWorldAsync(int number, bool forceReload = false)
    {
        var (before, loaded) = (_loading, new TaskCompletionSource());
        _loading = loaded.Task;
        try
        {
            await before;
            if (IsDestroyed)
                return;
            if ((number != Number || !View.IsAlive() || forceReload) && !await OpenAsync(number))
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
        if (CoreHub.ContextManager.Get<DatabasesContext>().RestaurantDB.GetRestaurant(number) is not { } config)
            return false;
        var former = number == Number || !View.IsAlive() ? [] : View.GetAllInChildren<SpriteRenderer>(includeInactive: true);
        Clear();
        SpriteLibrary.Release(former.Select(static part => part.Sprite).OfType<Sprite>());
        (Number, Config) = (number, config);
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

    /// <summary>The room is drawn behind whatever covers it, so that nothing of it appears before the player's eyes.</summary>
    static async Task WaitForPicturesAsync()
    {
        var latest = Time.BootSeconds + LongestWaitForPictures;
        await Wait.Frames(2);   // in which it asks for its pictures
        await Wait.Until(() => Graphics.IsWhole || Time.BootSeconds >= latest);
    }

    /// <inheritdoc cref="PlacementLoader.RefreshPlacementsAsync"/>
    public Task RefreshPlacementsAsync(PlacementState filter, bool waitForIntro) => View is { } view && Config is { } config
        ? _viewConfigurator.RefreshPlacementsAsync(view, config.EquipmentDB, LevelHere, filter, waitForIntro) : Task.CompletedTask;

    /// <summary>In restaurants that the player has finished everything is there, and in those to come what he will begin with.</summary>
    int LevelHere
    {
        get
        {
            var level = NextLevel;
            return level.Restaurant > Number ? int.MaxValue : level.Restaurant == Number ? level.Level : LevelId.First.Level;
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

    /// <summary>Closes the restaurant, and lets go of its pictures.</summary>
    public void Clear()
    {
        Number = -1;
        // At once: the staff of two rooms must never be awake together.
        if (View.IsAlive())
            View.SceneObject.DestroyNow();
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
