using System.Linq;
using System.Threading;
using Binding;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Models;
using Game.Progression;
using Game.Startup;
using Game.World;
using SVCore;

namespace Game.Ui;

/// <summary>The box with what has arrived. It opens by itself, and what was in it flies to where it belongs.</summary>
public sealed class UIOrderDeliveredContext : BaseUIContext
{
    const float FlightDelay = 0.2f, IconScale = 2.5f, CircleRadius = 200, ButtonsDelay = 0.6f, ButtonsSeconds = 0.3f;

    [Authored] float _showDelay = 2, _openDelay = 1, _spawnDelay = 1;   // seconds
    [Authored] ParticleSystem _extractionParticles = null!;
    [Authored] FigureGraphic _decorSkeleton = null!;
    [Authored] string _showAnimation = "", _openAnimation = "";
    [Authored] SceneObject _buttonsPanel = null!;

    readonly ListProperty<DeliveredOrderElement> _deliveredOrders = new();
    readonly BoolProperty _areOrdersVisible = new();
    bool _isCollected;

    public sealed class DeliveredOrderElement : BaseListElementData
    {
        readonly SpriteProperty _icon = new();
        readonly LocalizedStringProperty _name = new();
        readonly TransformProperty _transform = new();

        public DeliveredOrderElement() { }

        public DeliveredOrderElement(string id, EnhancementLevelData level) => (Id, _name.Value, Codes) = (id, level.LocalizedName, [.. GetMachineCodes(level.Targets)]);

        public string Id { get; } = "";

        /// <summary>The equipment that gets better.</summary>
        public IReadOnlyList<EquipmentType> Codes { get; } = [];

        public Sprite? Icon { get => _icon.Value; set => _icon.Value = value; }

        public Transform? Transform => _transform.Value;

        /// <summary>A dish comes from its machine.</summary>
        static IEnumerable<EquipmentType> GetMachineCodes(IEnumerable<IMultiLevelConfig?> targets)
        {
            foreach (var target in targets)
            {
                if (target is BaseEquipmentConfig equipment)
                    yield return equipment.Code;
                else if (target is OrderableItemConfig item)
                    yield return EquipmentCodeOffsets.MachineCode(item.Code);
            }
        }
    }

    public void Collect()
    {
        if (IsStatesBusy || _isCollected)
            return;
        _isCollected = true;
        Fly();
        Back();
    }

    [GameHotkey(InputActionType.NavBack)]
    public void Back() => SwitchToMainMenu(addToStack: true);

    protected override void OnActivate()
    {
        base.OnActivate();
        _buttonsPanel.SetActive(false);
        (_isCollected, _areOrdersVisible.Value) = (false, false);
        FillOrders(GetContext<EnhancementsContext>());
        ShowAsync(GetOnDeactivateCancellationToken()).Forget();
    }

    /// <summary>However the player leaves, what has arrived is his.</summary>
    protected override void OnDeactivate()
    {
        var enhancements = GetContext<EnhancementsContext>();
        foreach (var order in _deliveredOrders)
            enhancements.ReceiveDeliveryIfReady(order.Id);
        base.OnDeactivate();
    }

    protected override void OnDestroy()
    {
        Tween.Kill(_buttonsPanel.Transform);
        base.OnDestroy();
    }

    void FillOrders(EnhancementsContext enhancements)
    {
        _deliveredOrders.Clear();
        foreach (var config in enhancements.DeliveredEnhancements)
        {
            if (!enhancements.IsEnhancementDelivered(config.Id))
                continue;
            var level = enhancements.GetNextLevel(config);
            var order = new DeliveredOrderElement(config.Id, level);
            _deliveredOrders.Add(order);
            LoadIconAsync(order, level).Forget();
        }
    }

    static async Task LoadIconAsync(DeliveredOrderElement order, EnhancementLevelData level) =>
        order.Icon = await (level.GetFirstTargetLevel()?.LoadIcon(IconSize.Large) ?? Task.FromResult<Sprite?>(null));

    async Task ShowAsync(CancellationToken token)
    {
        _decorSkeleton.Tracks?.Set(0, _showAnimation, loop: false);
        await Wait.UnscaledSeconds(_showDelay, token);
        _decorSkeleton.Tracks?.Set(0, _openAnimation, loop: false);
        await Wait.UnscaledSeconds(_openDelay, token);
        _extractionParticles.Play();
        GetState<StartState>().Events.OnDeliveryUnpacked.Invoke();
        await Wait.UnscaledSeconds(_spawnDelay, token);
        _areOrdersVisible.Value = true;
        await Wait.UnscaledSeconds(ButtonsDelay, token);
        _buttonsPanel.SetActive(true);
        _buttonsPanel.Transform.LocalScale = Vector3.Zero;
        _buttonsPanel.Transform.ScaleTo(1, ButtonsSeconds).SetEase(Ease.OutBack).SetUnscaled();
    }

    /// <summary>One icon to each place in the room.</summary>
    void Fly()
    {
        var restaurant = GetContext<RestaurantContext>();
        var (positions, ofCode) = (new List<Vector3>(), new List<Vector3>());
        foreach (var order in _deliveredOrders)
        {
            if (order.Transform is not { } start || !start.IsAlive())
                continue;
            positions.Clear();
            foreach (var code in order.Codes)
            {
                restaurant.GetViewPositionsByCode(code, ofCode);
                positions.AddRange(ofCode.Except(positions).ToArray());
            }
            var from = CoreHub.FloatingHintManager.TransformToScreen(start);
            for (var i = 0; i < positions.Count; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / positions.Count);
                FlyAsync(i == 0 ? from : from + new Vector3(sin, cos, 0) * CircleRadius, positions[i], order.Icon).Forget();
            }
        }
    }

    static async Task FlyAsync(Vector3 from, Vector3 to, Sprite? icon)
    {
        var bursts = GetContext<BurstParticlesController>();
        var flight = bursts.CreateOperationFromScreenPosition(new ParticleLaunchData(CurrencyTypeEnum.Equipment, 0, 1), from, FlightDelay);
        flight.Flags |= ParticleLaunchOperationFlags.Highlight;
        (flight.SpriteOptions, flight.CustomScreenCoords) = (new(icon, IconScale), new(from, to));
        await bursts.LaunchOperationBurstAsync(flight);
        GetContext<WorldParticlesController>().PlayAsync(WorldParticleTypeEnum.Sparks, CoreHub.FloatingHintManager.ScreenToWorld(to)).Forget();
        StartState.Running?.Events.OnDeliveryLanded.Invoke();
    }
}
