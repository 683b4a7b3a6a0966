using System.Linq;
using System.Threading;
using Binding;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.World;
using SVCore;

namespace Game.Ui;

/// <summary>The box with the upgrades that have arrived. It opens by itself, and they fly to where they belong.</summary>
public sealed class UIOrderDeliveredContext : BaseUIContext
{
    [InjectMark] readonly BurstParticlesController _bursts = null!;
    [InjectMark] readonly EnhancementsContext _enhancements = null!;
    [InjectMark] readonly GameEvents _events = null!;
    [InjectMark] readonly RestaurantContext _restaurant = null!;
    [InjectMark] readonly WorldParticlesController _particles = null!;

    const float FlightDelay = 0.2f, ButtonsDelay = 0.6f, ButtonsSeconds = 0.3f;
    const float IconScale = 2.5f, CircleRadius = 200;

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

        public DeliveredOrderElement(string id, EnhancementLevelData level)
        {
            Id = id;
            Codes = [.. GetMachineCodes(level.Targets)];
            _name.Value = level.LocalizedName;
        }

        public string Id { get; } = "";

        /// <summary>The equipment that gets better.</summary>
        public IReadOnlyList<EquipmentType> Codes { get; } = [];

        public Sprite? Icon { get => _icon.Value; set => _icon.Value = value; }

        public Transform? Transform => _transform.Value;

        /// <summary>The equipment that an upgrade makes better. For a dish it is the machine from which that comes.</summary>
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
    public void Back() => GetState<OrderDeliveredState>().GoOn();

    protected override void OnActivate()
    {
        base.OnActivate();
        _buttonsPanel.SetActive(false);
        _isCollected = false;
        _areOrdersVisible.Value = false;
        FillOrders();
        ShowAsync(GetOnDeactivateCancellationToken()).Forget();
    }

    /// <summary>However the player leaves, what has arrived is his.</summary>
    protected override void OnDeactivate()
    {
        foreach (var order in _deliveredOrders)
            _enhancements.ReceiveDeliveryIfReady(order.Id);
        base.OnDeactivate();
    }

    protected override void OnDestroy()
    {
        Tween.Kill(_buttonsPanel.Transform);
        base.OnDestroy();
    }

    void FillOrders()
    {
        _deliveredOrders.Clear();
        foreach (var config in _enhancements.DeliveredEnhancements)
        {
            if (!_enhancements.IsEnhancementDelivered(config.Id))
                continue;
            var level = _enhancements.GetNextLevel(config);
            var order = new DeliveredOrderElement(config.Id, level);
            _deliveredOrders.Add(order);
            LoadIconAsync(order, level).Forget();
        }
    }

    static async Task LoadIconAsync(DeliveredOrderElement order, EnhancementLevelData level) =>
        order.Icon = await level.LoadIconAsync();

    async Task ShowAsync(CancellationToken token)
    {
        _decorSkeleton.Tracks?.Set(0, _showAnimation, loop: false);
        await Wait.UnscaledSeconds(_showDelay, token);
        _decorSkeleton.Tracks?.Set(0, _openAnimation, loop: false);
        await Wait.UnscaledSeconds(_openDelay, token);
        _extractionParticles.Play();
        _events.OnDeliveryUnpacked.Invoke();
        await Wait.UnscaledSeconds(_spawnDelay, token);
        _areOrdersVisible.Value = true;
        await Wait.UnscaledSeconds(ButtonsDelay, token);
        _buttonsPanel.SetActive(true);
        _buttonsPanel.Transform.LocalScale = Vector3.Zero;
        _buttonsPanel.Transform.ScaleTo(1, ButtonsSeconds).SetEase(Ease.OutBack).SetUnscaled();
    }

    /// <summary>Sends an icon to each piece of equipment that gets better.</summary>
    void Fly()
    {
        var (positions, ofCode) = (new List<Vector3>(), new List<Vector3>());
        foreach (var order in _deliveredOrders)
        {
            if (order.Transform is not { } start || !start.IsAlive())
                continue;
            positions.Clear();
            foreach (var code in order.Codes)
            {
                _restaurant.GetViewPositionsByCode(code, ofCode);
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

    async Task FlyAsync(Vector3 from, Vector3 to, Sprite? icon)
    {
        var flight = _bursts.CreateOperationFromScreenPosition(new ParticleLaunchData(CurrencyTypeEnum.Equipment, 0, 1), from, FlightDelay);
        flight.Flags |= ParticleLaunchOperationFlags.Highlight;
        flight.SpriteOptions = new(icon, IconScale);
        flight.CustomScreenCoords = new(from, to);
        await _bursts.LaunchOperationBurstAsync(flight);
        _particles.PlayAsync(WorldParticleTypeEnum.Sparks, CoreHub.FloatingHintManager.ScreenToWorld(to)).Forget();
        _events.OnDeliveryLanded.Invoke();
    }
}
