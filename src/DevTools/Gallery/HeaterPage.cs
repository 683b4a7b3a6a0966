using System.Linq;
using System.Reactive;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Equipment;

namespace DevTools.Gallery;

/// <summary>The fire at all its levels, out and burning, with a bench for as many guests as it can warm.</summary>
static class HeaterPage
{
    const double FireSeconds = 20, WarmUpSeconds = 6;

    [DrawnAs("gallery/heater")]
    static void Show()
    {
        Drawables.AddCamera();
        PlacementHints.Manager = HintsPage.MakeManager();
        Add(new(-2.2f, 1, 0), level: 0);
        Add(new(4.6f, 1, 0), level: 0, fire: 0.2, 0.5, 0.2);
        Add(new(-2.2f, -3.2f, 0), level: 1, fire: 0.5, 0.8, 0.8, 0.1);
        Add(new(4.6f, -3.2f, 0), level: 3, fire: 0.9, 0.1, 0.3, 0.5, 0.7);
    }

    /// <param name="warm">How warm each guest on the bench is, from 0 to 1.</param>
    static void Add(Vector3 place, int level, double fire = 0, params double[] warm)
    {
        var config = Assets.Load<RestaurantDB>("databases/restaurants")!.GetRestaurant(6)!.EquipmentDB.Get<HeaterConfig>()!;
        var heater = Assets.Template("templates/gallery/heater")!.Copy(place, Quaternion.Identity).Get<HeaterViewPlacement>()!;
        heater.SetLevel(level, out _);
        heater.LoadViewAsync(config.GetLevelConfig(level)).Forget();
        var seats = Enumerable.Range(0, Math.Max(2, warm.Length)).Select(i => At(WarmUpSeconds, warm.ElementAtOrDefault(i)));
        var nothing = Observable.Never<Unit>();
        heater.BindData(new(Observable.Return(fire > 0), At(FireSeconds, fire), [.. seats], nothing, nothing));
    }

    static ObservableCountdownTimer At(double seconds, double progress)
    {
        var timer = new ObservableCountdownTimer(seconds);
        timer.Tick(seconds * progress);
        return timer;
    }
}
