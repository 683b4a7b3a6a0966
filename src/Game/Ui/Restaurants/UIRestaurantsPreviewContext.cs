using System.Linq;
using System.Threading;
using Binding;
using Engine;
using Game.Config;
using Game.Models;
using Game.World;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>
/// Shows the player on a planet how far he has come. He can look into restaurants that he has finished, and goes back to the one where
/// he is. When he has opened a new restaurant, the planet leads him there by itself.
/// </summary>
public sealed class UIRestaurantsPreviewContext : BaseUIContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly JSONDatabasesContext _tables = null!;
    [InjectMark] readonly ProgressModel _progress = null!;

    const float SecondsPerRestaurant = 0.15f, LongestTurn = 1;
    const float IntroSpeed = 0.4f;   // of the usual turn
    const float SecondsOfIntro = 1.5f;   // to look at the new restaurant

    public enum LayoutStateEnum
    {
        Closed = 0,
        Selection = 1,
        LoadingPreview = 2,
        Preview = 3,
        LoadingActive = 4,
        Intro = 5,
    }

    readonly BoolProperty _isScrollInitialized = new(), _canScroll = new(), _isScrollElementSelected = new();
    readonly BoolProperty _isSelectedRestaurantActive = new(), _isSelectedRestaurantUnlocked = new();
    readonly StringProperty _selectedRestaurantName = new(""), _lockDescription = new("");
    readonly StringProperty _restaurantProgressText = new(""), _chooseLabel = new("");
    readonly FloatProperty _restaurantProgress = new(), _scrollPosition = new();
    readonly IntProperty _selectedRestaurantIndex = new(-1);
    readonly EnumProperty<LayoutStateEnum> _layout = new();
    readonly InitializeRestaurantsScrollProperty _initializeScroll = new();
    readonly InitializeRestaurantsLinearScrollProperty _initializeLinear = new();
    readonly FluidLongProperty _targetIndex = new();
    readonly CommandIntProperty _setTargetIndex = new();

    IReadOnlyList<RestaurantConfig> _restaurants = [];

    LevelsJDB Levels => _tables.LevelsJDB;

    internal bool IsPlanetThere => _isScrollInitialized.Value;

    protected override void OnActivate()
    {
        base.OnActivate();
        var data = CoreHub.States.Get<RestaurantsPreviewState>()!.Data!;
        InitializeScroll(Math.Max(data.CurrentRestaurant - 1, 0));
        _selectedRestaurantIndex.Subscribe(_ => DescribeSelected()).AddTo(OnDeactivateDisposables);
        _isScrollElementSelected.Subscribe(_ => DescribeSelected()).AddTo(OnDeactivateDisposables);
        _setTargetIndex.Subscribe(SelectRestaurant).AddTo(OnDeactivateDisposables);
        if (data.TargetRestaurant < 1)
            Follow(token => OpenFreeSelectionAsync(data.CurrentRestaurant, token)).Forget();
        else
            Follow(token => OpenRestaurantIntroAsync(data.CurrentRestaurant, data.TargetRestaurant, token)).Forget();
    }

    void InitializeScroll(int position)
    {
        if (_isScrollInitialized.Value)
            return;
        _restaurants = [.. _databases.RestaurantDB.Take(Levels.GetLastRestaurant())];
        var sound = CoreHub.SoundController;
        var camera = CoreHub.FloatingHintManager.UICamera ?? CoreHub.FloatingHintManager.Canvas?.ViewCamera;
        _initializeScroll.SetValueAndMarkDirty(new(camera, _restaurants, _progress, sound, CoreHub.Events, position), true);
        _initializeLinear.SetValueAndMarkDirty(new(_restaurants, _progress, sound), true);
    }

    /// <summary>Describes the restaurant in front. The name and the progress of the last one stay as long as the planet turns.</summary>
    void DescribeSelected()
    {
        var number = _selectedRestaurantIndex.Value + 1;
        if (number < 1 || number > _restaurants.Count)
            return;
        var current = _progress.Current.Value;
        _isSelectedRestaurantActive.Value = current.Restaurant == number;
        _isSelectedRestaurantUnlocked.Value = !_progress.IsRestaurantAhead(number);
        _chooseLabel.Value = _isSelectedRestaurantActive.Value
            ? LocKeys.UI.RestaurantPreviewChooseActive.Localize()
            : LocKeys.UI.RestaurantPreviewChooseInactive.Localize();
        if (!_isScrollElementSelected.Value)
            return;
        _selectedRestaurantName.Value = _restaurants[number - 1].Name.Get();
        _lockDescription.Value = LocKeys.UI.RestaurantPreviewLock.Localize(_restaurants[Math.Max(number - 2, 0)].Name.Get());
        if (_progress.IsRestaurantAhead(number))
            return;
        var levels = Levels.GetLevelsInRestaurant(number);
        var won = _progress.ObserveRestaurantProgress(number).Value.Level;
        var done = _progress.IsRestaurantPassed(number) ? levels : Math.Clamp(won, 0, levels);
        _restaurantProgress.Value = levels > 0 ? done / (float)levels : 1;
        _restaurantProgressText.Value = $"{done}/{levels}";
    }

    /// <summary>Runs something that the player cannot interrupt. If it fails, he can turn the planet again.</summary>
    async Task Follow(Func<CancellationToken, Task> flow)
    {
        var token = GetOnDeactivateCancellationToken();
        try
        {
            await flow(token);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Prod.LogException(e);
            SetLayout(LayoutStateEnum.Selection);
            SetScrollEnabled(true);
        }
    }

    async Task OpenFreeSelectionAsync(int start, CancellationToken token)
    {
        SetScrollEnabled(false);
        _targetIndex.SetValueInstant(start - 1);
        SetLayout(LayoutStateEnum.Closed);
        await Wait.Until(() => _isScrollInitialized.Value, token);
        SetLayout(LayoutStateEnum.Selection);
        SetScrollEnabled(true);
    }

    /// <summary>The player has finished a restaurant: the planet turns to the next one and leads into it.</summary>
    async Task OpenRestaurantIntroAsync(int from, int to, CancellationToken token)
    {
        SetLayout(LayoutStateEnum.Intro);
        SetScrollEnabled(false);
        _targetIndex.SetValueInstant(from - 1);
        await Wait.Until(() => _isScrollInitialized.Value, token);
        await Wait.Until(static () => CoreHub.ShutterController.Phase <= 0 || !Graphics.IsDrawing, token);
        await Wait.UnscaledSeconds(2, token);
        await ScrollToIndexAsync(to - 1, IntroSpeed, token);
        if (Premieres.FindBeforeMenu() == null)
        {
            await EnterAsync(to, SecondsOfIntro, token);
            return;
        }
        await Wait.UnscaledSeconds(SecondsOfIntro, token);
        LeaveForMenu(keepWorld: false);   // a film shows the way in
    }

    /// <param name="timeScale">The speed, compared with the usual turn.</param>
    Task ScrollToIndexAsync(int index, float timeScale, CancellationToken token)
    {
        var distance = Math.Abs(_scrollPosition.Value - index);
        var seconds = Math.Min(distance * SecondsPerRestaurant, LongestTurn) / timeScale;
        _targetIndex.SetValueAndMarkDirty(new(index, false, seconds), false);
        return Wait.UnscaledSeconds(distance > 1 ? seconds + 1 : seconds, token);
    }

    /// <summary>Opens the restaurant, and goes back to the menu over it.</summary>
    /// <param name="atLeast">Seconds, also when the restaurant is there sooner.</param>
    async Task EnterAsync(int restaurant, float atLeast, CancellationToken token)
    {
        var load = GetContext<RestaurantPreviewContext>().LoadRestaurantPreviewAsync(restaurant);
        await Wait.UnscaledSeconds(atLeast, token);
        await load;
        SetLayout(LayoutStateEnum.Closed);
        await Wait.UnscaledSeconds(0.5, token);
        LeaveForMenu(keepWorld: true);
    }

    void LeaveForMenu(bool keepWorld)
    {
        SetStateData<MainMenuState>(new MainMenuData(_progress.Current.Value)
        {
            KeepWorld = keepWorld,
            RewardsToPresent = GetState<MainMenuState>().Data?.RewardsToPresent,
        });
        SwitchToMainMenu(addToStack: true);
    }

    /// <summary>Turns to the restaurant that the player has tapped in the strip.</summary>
    public void SelectRestaurant(int restaurant)
    {
        if (_canScroll.Value)
            ScrollToIndexAsync(restaurant - 1, 1, GetOnDeactivateCancellationToken()).Forget();
    }

    public void ShowRestaurant()
    {
        if (IsStatesBusy || !_canScroll.Value || !_isScrollElementSelected.Value)
            return;
        var number = _selectedRestaurantIndex.Value + 1;
        if (number < 1 || number > _restaurants.Count || _progress.IsRestaurantAhead(number))
            return;
        if (number == _progress.Current.Value.Restaurant)
            Follow(ScrollAndCloseAsync).Forget();
        else
            Follow(token => LoadRestaurantPreviewAsync(number, token)).Forget();
    }

    async Task LoadRestaurantPreviewAsync(int restaurant, CancellationToken token)
    {
        SetScrollEnabled(false);
        SetLayout(LayoutStateEnum.LoadingPreview);
        await ScrollToIndexAsync(restaurant - 1, 1, token);
        await GetContext<RestaurantPreviewContext>().LoadRestaurantPreviewAsync(restaurant);
        await Wait.UnscaledSeconds(0.5, token);
        SetLayout(LayoutStateEnum.Preview);
    }

    [GameHotkey(InputActionType.NavBack)]
    public void Back()
    {
        if (IsStatesBusy)
            return;
        if (_layout.Value == LayoutStateEnum.Preview)
        {
            SetScrollEnabled(true);
            SetLayout(LayoutStateEnum.Selection);
        }
        else if (_layout.Value == LayoutStateEnum.Selection)
            Follow(ScrollAndCloseAsync).Forget();
    }

    async Task ScrollAndCloseAsync(CancellationToken token)
    {
        var restaurant = _progress.Current.Value.Restaurant;
        SetScrollEnabled(false);
        SetLayout(LayoutStateEnum.LoadingActive);
        await ScrollToIndexAsync(restaurant - 1, 1, token);
        await EnterAsync(restaurant, atLeast: 0.5f, token);
    }

    void SetLayout(LayoutStateEnum layout) => _layout.Value = layout;

    void SetScrollEnabled(bool canScroll) => _canScroll.Value = canScroll;
}
