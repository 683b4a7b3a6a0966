using System.Collections;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>When a state that was left gives up what it had built.</summary>
public enum DataCleanupMode
{
    Never = 0,

    /// <summary>With the first switch to anything but a <see cref="StateType.Common"/> state.</summary>
    OnHide = 1,

    /// <summary>Only when another <see cref="StateType"/> begins.</summary>
    OnGroupChange = 2,
}

/// <summary>What a restorable state is built from.</summary>
public interface IRestorableStateData;

public class RestorableStateData : IRestorableStateData;

/// <summary>
/// A state that is built from a record: the level to play, the question to ask. The record outlives leaving the state;
/// what was built from it goes when another kind of state begins, and is built again when the player comes back. A state that
/// is left before it was ready gives up at once what is there of it. Input is locked until the state is ready.
/// </summary>
public abstract class BaseRestorableState : BaseState
{
    /// <summary>The scene that has to be open; none when it does not matter.</summary>
    public string SceneToEnsure = "Main";

    bool _isFresh;   // there is a record, and nothing has been built from it yet
    bool _isBuilding;
    IDisposable? _inputLock;

    public IRestorableStateData? RawData { get; private set; }

    protected virtual DataCleanupMode DataCleanupMode => DataCleanupMode.OnHide;

    bool IsBuilt => RawData != null && !_isFresh;

    public void SetData(IRestorableStateData? data)
    {
        if (IsBuilt)
            TakeDown();
        (RawData, _isFresh) = (data, data != null);
    }

    /// <summary>Takes down what was built and keeps the record, so that the next entry builds it again.</summary>
    /// <param name="force">Also while the state is the current one.</param>
    public void ForceDestroyData(bool force)
    {
        if (IsCurrent && !force)
        {
            Prod.LogError("You can not clean up active restorable state! Exit first!", this);
            return;
        }
        var data = RawData;
        if (IsBuilt || _isBuilding)
            TakeDown();
        SetData(data);
    }

    /// <summary>Builds the state anew from the same record.</summary>
    public virtual void Restart()
    {
        var data = RawData;
        if (!IsCurrent)
            SetData(data);
        else
            CoreHub.States.Switch<EmptyState>(callback: _ =>
        {
            SetData(data);
            CoreHub.States.Switch(this);
        });
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        var inputLock = _inputLock = CoreHub.Input.Disable(this);
        CoreHub.States.MainScheduler
            .AddJob(BeforeSceneLoad)
            .EnsureScene(SceneToEnsure)
            .AddJob(Restore)
            .AddJob(AfterRestore)
            .AddJob(OnEnableState)
            .AddJob(static () => CoreHub.ShutterController.Open(deactivatePersistent: false))
            .AddPersistent(() =>
            {
                // Left and entered again meanwhile, the state is still locked for the new building.
                if (inputLock == _inputLock)
                    inputLock.Dispose();
            });
    }

    protected override void OnDeactivate()
    {
        ((Action)OnDisableState).TryCatchCall();
        base.OnDeactivate();
        if (_isBuilding)
            ForceDestroyData(force: true);
        else if (DataCleanupMode == DataCleanupMode.OnHide)
            AwaitCleanup();
    }

    /// <summary>The state is being left.</summary>
    protected virtual void OnDisableState() { }

    /// <summary>
    /// Builds what the record describes. Overrides call this too. When the state is left meanwhile, the routine ends where it is;
    /// tasks take the token of <see cref="BaseState.GetOnDeactivateCancellationToken"/>.
    /// </summary>
    protected virtual IEnumerator RestoreData()
    {
        if ((RawData == null || _isFresh) && DataCleanupMode == DataCleanupMode.OnGroupChange)
            AwaitCleanup();
        yield break;
    }

    /// <summary>Everything is built; the shutters open next.</summary>
    protected virtual void OnEnableState() { }

    protected virtual IEnumerator BeforeSceneLoad()
    {
        yield break;
    }

    /// <summary>The place for a state that can begin without a record to set one.</summary>
    protected virtual void CreateDefaultData() { }

    protected virtual IEnumerator AfterRestore()
    {
        yield break;
    }

    /// <summary>Takes down what was built, be it finished or not. Overrides call this too.</summary>
    protected virtual void CleanUpData()
    {
        if (DataCleanupMode == DataCleanupMode.OnGroupChange)
            CoreHub.Events.OnGameStateSwitched.RemoveListener(CleanUpIfLeft);
        RawData = null;
    }

    IEnumerator Restore()
    {
        if (RawData == null)
            CreateDefaultData();
        if (RawData == null)
            Prod.LogError("You can not switch to restorable state with NULL data!", this);
        else if (_isFresh)
        {
            _isBuilding = true;
            yield return RestoreData();
            (_isFresh, _isBuilding) = (false, false);
        }
    }

    void TakeDown()
    {
        _isBuilding = false;
        ((Action)CleanUpData).TryCatchCall();
        RawData = null;   // also when that failed
    }

    void AwaitCleanup() =>
        CoreHub.Events.OnGameStateSwitched.AddListener(CleanUpIfLeft, EventSubscribeFlags.OneSubscriberFromOneTarget);

    /// <summary>True when that was done, which ends the subscription.</summary>
    bool CleanUpIfLeft(CoreEventArgs.StateSwitchArgs args)
    {
        var next = args.NewState;
        if (next == this || next.StateType == StateType.Common || !IsBuilt)
            return false;
        if (DataCleanupMode == DataCleanupMode.OnGroupChange && next.StateType == StateType)
            return false;
        ForceDestroyData(force: true);
        return true;
    }
}
