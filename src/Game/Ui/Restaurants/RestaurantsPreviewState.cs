using System.Collections;
using Game.Level;
using Game.Models;
using Game.World;
using SVCore;

namespace Game.Ui;

/// <summary>The player turns the planet of restaurants, while the one where he is goes on living behind it.</summary>
public sealed class RestaurantsPreviewState : BaseRestorableState
{
    /// <param name="currentRestaurant">The restaurant in front when the planet appears.</param>
    /// <param name="targetRestaurant">The restaurant that the player has just opened. The planet turns there. -1 lets him choose.</param>
    public sealed class PreviewData(int currentRestaurant, int targetRestaurant = -1) : RestorableStateData
    {
        public int CurrentRestaurant { get; } = currentRestaurant;

        public int TargetRestaurant { get; } = targetRestaurant;
    }

    [InjectMark] readonly ProgressModel _progress = null!;

    public PreviewData? Data => RawData as PreviewData;

    protected override void CreateDefaultData() => SetData(new PreviewData(_progress.Current.Value.Restaurant));

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UIRestaurantsPreviewContext>();
    }

    /// <summary>The blind opens when the restaurant stands on its planet.</summary>
    protected override IEnumerator AfterRestore()
    {
        Activate<UIRestaurantsPreviewContext>();
        while (!GetContext<UIRestaurantsPreviewContext>().IsPlanetThere)
            yield return null;
    }

    protected override void OnDisableState()
    {
        Deactivate<UIRestaurantsPreviewContext>();
        GetContext<RestaurantPreviewContext>().SendVisitorsAway();
        base.OnDisableState();
    }

    protected override void OnFixedUpdate() => GameSessionContext.Running?.FixedTick();
}
