using System.Reactive.Disposables;
using Engine;

namespace Game.Equipment;

/// <summary>
/// Stands in the restaurant for one piece of equipment, whether the player owns it or not, and shows the level that he has.
/// </summary>
public abstract class BaseViewPlacement : Behaviour, IDisposable
{
    /// <summary>Where effects come from, and where things go that fly to the equipment.</summary>
    public Transform? AnchorEffects;

    [Authored] string _id = "";

    /// <summary>Subscriptions that end with the placement.</summary>
    protected readonly CompositeDisposable Disposables = [];

    readonly TaskCompletionSource _initialLoad = new();
    int _shownLevel = -1;

    /// <summary>
    /// The id to which taps on the equipment are addressed, and under which its state is saved. Whoever builds a room gives
    /// each placement an id for good; without one it gets another in every run.
    /// </summary>
    public new string Id
    {
        get
        {
            if (_id == "")
                _id = Guid.NewGuid().ToString();
            return _id;
        }
    }

    internal bool HasOwnId => _id != "";

    /// <summary>The component on the root of each view.</summary>
    internal virtual Type ViewType => typeof(AnimatedViewBase);

    public abstract EquipmentType Code { get; }

    public PlacementState State { get; protected set; } = PlacementState.Locked;

    /// <summary>The level that the player has, or -1 while the equipment is not there.</summary>
    public int CurrentLevel { get; protected set; } = -1;

    /// <summary>The present view. There is none while the equipment is not there.</summary>
    public abstract AnimatedViewBase? ShownView { get; }

    public bool IsViewInstantiated => ShownView != null;

    /// <summary>True when the first view is there, or known to be missing. Whatever comes now is an upgrade.</summary>
    public bool IsInitialized => _initialLoad.Task.IsCompletedSuccessfully;

    public Task InitialLoadPromise => _initialLoad.Task;

    /// <param name="level">-1 when the equipment is not there.</param>
    /// <param name="isChanged">The view has to be loaded.</param>
    public void SetLevel(int level, out bool isChanged)
    {
        if (level == -1)
            _initialLoad.TrySetResult();
        isChanged = level != CurrentLevel;
        CurrentLevel = level;
    }

    /// <summary>Shows the view of the present level, or nothing without a source.</summary>
    public async Task LoadViewAsync(IViewSource? source)
    {
        var level = CurrentLevel;
        try
        {
            await LoadViewCoreAsync(source);
            _shownLevel = level;
        }
        catch
        {
            // So that the next one who sets the level finds it changed, and tries again.
            CurrentLevel = _shownLevel;
            throw;
        }
        State = CurrentLevel < 0 ? PlacementState.Locked : PlacementState.Unlocked;
        _initialLoad.TrySetResult();
    }

    protected abstract Task LoadViewCoreAsync(IViewSource? source);

    public virtual void Dispose() => Disposables.Dispose();

    protected override void OnDestroy() => Dispose();
}
