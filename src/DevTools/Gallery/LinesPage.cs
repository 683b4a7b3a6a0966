using System.Linq;
using System.Reactive;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Equipment;
using SVCore;

namespace DevTools.Gallery;

/// <summary>Equipment before which guests stand in line, in all its states: nobody should need the words below.</summary>
static class LinesPage
{
    const int Columns = 6;

    static readonly IObservable<Unit> _never = Observable.Never<Unit>();

    static FloatingHintManager _hints = null!;
    static int _count;

    [DrawnAs("gallery/lines")]
    static void Show()
    {
        Drawables.AddCamera().OrthographicSize = 6.2f;
        _hints = HintsPage.MakeManager();
        _count = 0;
        PlacementHints.Manager = _hints;
        Add<VendingViewPlacement>("waits", 2, EquipmentType.Vending1).BindData(_never, _never, _never);
        Add<VendingViewPlacement>("hands out a snack", 2, EquipmentType.Vending1).BindData(Later(0.7), _never, _never);
        Add<VendingViewPlacement>("takes a picture", 3, EquipmentType.Photo1).BindData(Later(0.8), _never, _never);
        AddBuffet("empty", 0);
        AddBuffet("somebody had some", 2);
        AddBuffet("full", 3);
        AddToilet("free", 4, isOpen: true);
        AddToilet("somebody is inside", 4);
        AddToilet("dirty", 4, isOpen: true, isDirty: true);
        AddToilet("free", 5, isOpen: true);
        AddToilet("dirty", 5, isOpen: true, isDirty: true);
        Add<StallViewPlacement>("a lesson points at it", new SingleView("templates/places/stall")).SetTutorialArrow(true);
    }

    static IObservable<Unit> Later(double seconds) => FrameStreams.Timer(seconds).Select(static _ => Unit.Default);

    static void AddBuffet(string name, int portions)
    {
        var config = Find<BuffetConfig>(7, EquipmentType.Buffet1);
        IReadOnlyList<BaseItemConfig> plates = [.. Enumerable.Repeat(config.ProductionItem!, portions)];
        Add<BuffetViewPlacement>(name, config.GetLevelConfig(1)!)
            .BindData(new(() => 3, Observable.Return(plates), _never, _never, _never));
    }

    static void AddToilet(string name, int restaurant, bool isOpen = false, bool isDirty = false) =>
        Add<ToiletViewPlacement>(name, restaurant, EquipmentType.Toilet1)
            .BindData(new(Observable.Return(isOpen), Observable.Return(isDirty), Observable.Return(false), _never, _never));

    static T Find<T>(int restaurant, EquipmentType code) where T : BaseEquipmentConfig =>
        Assets.Load<RestaurantDB>("databases/restaurants")!.GetRestaurant(restaurant)!.EquipmentDB.Get<T>(code)!;

    static T Add<T>(string name, int restaurant, EquipmentType code) where T : BaseViewPlacement, new() =>
        Add<T>(name, (IViewSource)Find<BaseEquipmentConfig>(restaurant, code));

    static T Add<T>(string name, IViewSource view) where T : BaseViewPlacement, new()
    {
        var place = new Vector3((_count % Columns - (Columns - 1) / 2f) * 3.5f, 0.9f - _count / Columns * 5.6f, 0);
        _count++;
        var o = new SceneObject(name);
        o.SetActive(false);
        o.Transform.Position = place;
        var placement = o.Add<T>();
        if (placement is StallViewPlacement stall)
            stall.PointerHint = Assets.Template("templates/hints/pointer")!.Get<UIFloatingHint>();
        o.SetActive(true);
        placement.SetLevel(0, out _);
        placement.LoadViewAsync(view).Forget();
        HintsPage.AddLabel(_hints, name, place - new Vector3(0, 0.4f, 0));
        return placement;
    }

    sealed class SingleView(string template) : IViewSource
    {
        public Task<SceneObject?> LoadViewTemplateAsync() => Task.FromResult(Assets.Template(template));
    }
}
