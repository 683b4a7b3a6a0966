using System.Linq;
using System.Reactive;
using System.Reactive.Threading.Tasks;
using Engine.Streams;
using Game.Config;
using Game.Equipment;
using Game.Level;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Collections;

namespace Game.World;

/// <summary>
/// Lets every placement of a restaurant show its equipment as the player has it. When equipment changes later, before the player's
/// eyes, that is an upgrade: it is announced, and nobody works until it is over.
/// </summary>
public sealed class PlacementLoader
{
    const string LogGroup = "LevelState";

    Task _upgradeWait = Task.CompletedTask;
    int _upgrades;

    /// <summary>Ends when nothing is being upgraded.</summary>
    public Task WaitForEquipmentUpgradeAsync() => _upgradeWait;

    /// <summary>Shows the equipment that the player has. Ends when everything new stands there, but does not wait for upgrades.</summary>
    /// <param name="playerLevel">The level that the player has reached in this restaurant.</param>
    /// <param name="filter">The states of the placements that are looked at.</param>
    /// <param name="waitForIntro">True when upgrades wait until the player has read what the level asks for.</param>
    public async Task RefreshPlacementsAsync(RestaurantView view, EquipmentDB equipment, int playerLevel, PlacementState filter,
        bool waitForIntro)
    {
        var firstLoads = new List<Task>();
        var upgrades = new List<Task>();
        var intro = waitForIntro ? FindIntro() : null;
        foreach (var placement in view.Placements)
        {
            if ((placement.State & ~filter) != 0)
                continue;
            if (equipment.Get(placement.Code) is not { } config || config is not IViewSource views)
            {
                var problem = $"View config of type {placement.Code} not found! Unable to configure placement {placement.Name}";
                CoreHub.Log(AlertLevel.Error, LogGroup, problem, placement);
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
        placement.SetLevel(LevelOf(source), out var isChanged);
        return isChanged ? LoadAsync(placement, source, before, intro) : placement.InitialLoadPromise;
    }

    static int LevelOf(IViewSource? source) => source switch
    {
        null => -1,   // the player does not have this equipment yet
        IMultiLevelConfig upgradable => upgradable.ActiveLevel,
        _ => 0,
    };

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

    /// <summary>Announces the first upgrade when it begins and the last one when it ends. The staff stands still in between.</summary>
    async Task PresentAsync(List<Task> upgrades)
    {
        _upgrades++;
        if (_upgrades == 1)
            GameSessionContext.Running?.Events.OnEquipmentUpgradeBegin.Invoke();
        await Task.WhenAll(upgrades);
        _upgrades--;
        if (_upgrades == 0)
            GameSessionContext.Running?.Events.OnEquipmentUpgradeComplete.Invoke();
    }

    /// <summary>
    /// A function that waits until the player has read what the level asks for, or has left it. Null when no level is about to begin
    /// with a message.
    /// </summary>
    static Func<Task>? FindIntro()
    {
        if (GameSessionContext.Running is not { State: not SessionState.Undefined } session)
            return null;
        if (!session.GameFeatures.IsEnabled(GameFeature.LevelIntroMessage))
            return null;
        var isRead = session.Events.OnStartDialogComplete.Select(static _ => Unit.Default);
        var isLeft = session.Events.OnPreLevelCompleted.Select(static _ => Unit.Default);
        return () => isRead.Merge(isLeft).Take(1).ToTask();
    }

    /// <summary>Finds all placements of a kind of equipment, in the order of the room.</summary>
    public void GetViewPlacementsByCode(RestaurantView view, EquipmentType code, ICollection<BaseViewPlacement> placements)
    {
        placements.Clear();
        foreach (var placement in view.Placements)
            if (placement.Code == code)
                placements.Add(placement);
    }

    /// <summary>Finds the places on the screen where effects for a kind of equipment are shown.</summary>
    public void GetViewPositionsByCode(RestaurantView view, EquipmentType code, ICollection<Vector3> positions)
    {
        using var placements = PooledList<BaseViewPlacement>.Rent();
        GetViewPlacementsByCode(view, code, placements);
        positions.Clear();
        foreach (var placement in placements)
            positions.Add(CoreHub.FloatingHintManager.TransformToScreen(placement.AnchorEffects ?? placement.Transform));
    }
}
