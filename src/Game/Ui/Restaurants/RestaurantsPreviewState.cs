using System.Collections;
using Game.Level;
using Game.Models;
using Game.World;
using SVCore;

namespace Game.Ui;

/// <summary>The player turns the planet of restaurants, while the one where he is goes on living behind it.</summary>
public sealed class RestaurantsPreviewState : BaseRestorableState
{
    /// <param name="currentRestaurant">Where the planet stands when it appears.</param>
    /// <param name="targetRestaurant">To which it turns by itself, because the player has just opened it; -1 when he may choose.</param>
    public sealed class PreviewData(int currentRestaurant, int targetRestaurant = -1) : RestorableStateData
    {
        public int CurrentRestaurant { get; } = currentRestaurant;

        public int TargetRestaurant { get; } = targetRestaurant;
    }

    public PreviewData? Data => RawData as PreviewData;

    protected override void CreateDefaultData() => SetData(new PreviewData(CoreHub.Models.Get<ProgressModel>().Current.Value.Restaurant));

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UIRestaurantsPreviewContext>();
    }

    /// <summary>Covers open when the restaurant stands on its planet.</summary>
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
