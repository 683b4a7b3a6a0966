using System.Collections;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>When a state that was left takes down what it has built.</summary>
public enum DataCleanupMode
{
    Never = 0,

    /// <summary>The state is taken down when any state begins that is not of the type <see cref="StateType.Common"/>.</summary>
    OnHide = 1,

    /// <summary>The state is taken down when a state of another <see cref="StateType"/> begins.</summary>
    OnGroupChange = 2,
}

/// <summary>The record from which a restorable state is built.</summary>
public interface IRestorableStateData;

public class RestorableStateData : IRestorableStateData;

/// <summary>
/// A state that is built from a record, such as the level to play or the question to ask. The record stays when the state is left. What was
/// built from it is taken down when another kind of state begins, and built again when the player comes back. A state that is left before
/// it is ready is taken down at once. Input is locked until the state is ready.
/// </summary>
public abstract class BaseRestorableState : BaseState
{
    /// <summary>The scene that has to be open; empty when it does not matter.</summary>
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
        RawData = data;
        _isFresh = data != null;
    }

    /// <summary>Takes the state down but keeps the record, so that it is built again when it is next entered.</summary>
    /// <param name="force">Allows this also while the state is the current one.</param>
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
        {
            SetData(data);
            return;
        }
        CoreHub.States.Switch<EmptyState>(callback: _ =>
        {
            SetData(data);
            CoreHub.States.Switch(this);
        });
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        var inputLock = CoreHub.Input.Disable(this);
        _inputLock = inputLock;
        CoreHub.States.MainScheduler
            .AddJob(BeforeSceneLoad)
            .EnsureScene(SceneToEnsure)
            .AddJob(Restore)
            .AddJob(AfterRestore)
            .AddJob(OnEnableState)
            .AddJob(static () => CoreHub.ShutterController.Open(deactivatePersistent: false))
            .AddPersistent(() =>
            {
                // When the state was left and entered again meanwhile, the input stays locked until it has been built anew.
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

    /// <summary>Called when the state is left.</summary>
    protected virtual void OnDisableState() { }

    /// <summary>
    /// Builds the state from its record. Overrides call this too. When the state is left meanwhile, the routine ends where it is. Tasks
    /// take the token of <see cref="BaseState.GetOnDeactivateCancellationToken"/>.
    /// </summary>
    protected virtual IEnumerator RestoreData()
    {
        if ((RawData == null || _isFresh) && DataCleanupMode == DataCleanupMode.OnGroupChange)
            AwaitCleanup();
        yield break;
    }

    /// <summary>Called when everything is built, before the blinds open.</summary>
    protected virtual void OnEnableState() { }

    protected virtual IEnumerator BeforeSceneLoad()
    {
        yield break;
    }

    /// <summary>Called when the state begins without a record. A state that can do so sets one here.</summary>
    protected virtual void CreateDefaultData() { }

    protected virtual IEnumerator AfterRestore()
    {
        yield break;
    }

    /// <summary>Takes down everything that was built, whether it is finished or not. Overrides call this too.</summary>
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
            _isFresh = false;
            _isBuilding = false;
        }
    }

    void TakeDown()
    {
        _isBuilding = false;
        ((Action)CleanUpData).TryCatchCall();
        RawData = null;   // also when the cleanup has failed
    }

    void AwaitCleanup() =>
        CoreHub.Events.OnGameStateSwitched.AddListener(CleanUpIfLeft, EventSubscribeFlags.OneSubscriberFromOneTarget);

    /// <summary>Takes the state down if the new state demands it. True ends the subscription.</summary>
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
