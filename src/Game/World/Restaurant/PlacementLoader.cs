using System.Linq;
using System.Reactive;
using System.Reactive.Threading.Tasks;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Equipment;
using Game.Level;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Collections;

namespace Game.World;

/// <summary>
/// Lets every placement of a restaurant show its equipment as the player has it. What changes later, before his eyes, is an
/// upgrade: it is announced, and nobody works until it is over.
/// </summary>
public sealed class PlacementLoader
{
    const string LogGroup = "LevelState";

    Task _upgradeWait = Task.CompletedTask;
    int _upgrades;

    /// <summary>Until nothing is being upgraded.</summary>
    public Task WaitForEquipmentUpgradeAsync() => _upgradeWait;

    /// <summary>Ends when everything stands there that was not there from the start. It does not wait for upgrades.</summary>
    /// <param name="playerLevel">How far the player has come in this restaurant.</param>
    /// <param name="filter">Which placements are looked at.</param>
    /// <param name="waitForIntro">Upgrades wait until the player has read what the level wants of him.</param>
    public async Task RefreshPlacementsAsync(RestaurantView view, EquipmentDB equipment, int playerLevel, PlacementState filter, bool waitForIntro)
    {
        var (firstLoads, upgrades) = (new List<Task>(), new List<Task>());
        var intro = waitForIntro ? FindIntro() : null;
        foreach (var placement in view.Placements)
        {
            if ((placement.State & ~filter) != 0)
                continue;
            if (equipment.Get(placement.Code) is not { } config || config is not IViewSource views)
            {
                CoreHub.Log(AlertLevel.Error, LogGroup, $"View config of type {placement.Code} not found! Unable to configure placement {placement.Name}", placement);
                continue;
            }
            var isUpgrade = placement.IsInitialized;
            var load = Refresh(placement, config.RestaurantLevelLock <= playerLevel ? views : null, isUpgrade ? intro : null);
            if (!load.IsCompleted)
                (isUpgrade ? upgrades : firstLoads).Add(load);
        }
        if (upgrades.Count > 0)
            _upgradeWait = Task.WhenAll(_upgradeWait, PresentAsync(upgrades));
        await Task.WhenAll(firstLoads);
    }

    static Task Refresh(BaseViewPlacement placement, IViewSource? source, Func<Task>? intro)
    {
        var before = placement.CurrentLevel;
        placement.SetLevel(source switch { null => -1, IMultiLevelConfig { ActiveLevel: var level } => level, _ => 0 }, out var isChanged);
        return isChanged ? LoadAsync(placement, source, before, intro) : placement.InitialLoadPromise;
    }

    static async Task LoadAsync(BaseViewPlacement placement, IViewSource? source, int levelBefore, Func<Task>? intro)
    {
        try
        {
            if (intro != null)
                await intro();
            await placement.LoadViewAsync(source);
        }
        catch (Exception e)
        {
            Prod.LogException(e);
            placement.SetLevel(levelBefore, out _);   // so that the next refresh tries again
        }
    }

    /// <summary>Those who work stop with the first upgrade and go on after the last, whatever becomes of them.</summary>
    async Task PresentAsync(List<Task> upgrades)
    {
        if (_upgrades++ == 0)
            GameSessionContext.Running?.Events.OnEquipmentUpgradeBegin.Invoke();
        await Task.WhenAll(upgrades);
        if (--_upgrades == 0)
            GameSessionContext.Running?.Events.OnEquipmentUpgradeComplete.Invoke();
    }

    /// <summary>None when no level is about to begin with a message. A level that is left before it begins has no intro any more.</summary>
    static Func<Task>? FindIntro()
    {
        if (GameSessionContext.Running is not { State: not SessionState.Undefined } session || !session.GameFeatures.IsEnabled(GameFeature.LevelIntroMessage))
            return null;
        var events = session.Events;
        return () => events.OnStartDialogComplete.Select(static _ => Unit.Default).Merge(events.OnPreLevelCompleted.Select(static _ => Unit.Default)).Take(1).ToTask();
    }

    /// <summary>All placements for that equipment, in the order of the room.</summary>
    public void GetViewPlacementsByCode(RestaurantView view, EquipmentType code, ICollection<BaseViewPlacement> placements)
    {
        placements.Clear();
        foreach (var placement in view.Placements)
            if (placement.Code == code)
                placements.Add(placement);
    }

    /// <summary>Where effects for that equipment lie on the screen.</summary>
    public void GetViewPositionsByCode(RestaurantView view, EquipmentType code, ICollection<Vector3> positions)
    {
        using var placements = PooledList<BaseViewPlacement>.Rent();
        GetViewPlacementsByCode(view, code, placements);
        positions.Clear();
        foreach (var placement in placements)
            positions.Add(CoreHub.FloatingHintManager.TransformToScreen(placement.AnchorEffects ?? placement.Transform));
    }
}
