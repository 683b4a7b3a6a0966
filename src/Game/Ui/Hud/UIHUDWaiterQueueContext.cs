using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>
/// Writes over each piece of equipment when its turn comes: 1 is where the waiter or the administrator goes next. It also shows where
/// they were sent in vain, because they have too much to do.
/// </summary>
public sealed class UIHUDWaiterQueueContext : BaseUIContext
{
    [InjectMark] readonly GameSessionContext _session = null!;

    const int AssumedSize = 8;
    const float FailedSeconds = 2;
    const float GapToBubble = 16;   // units of the interface; a marker that touches a bubble seems to belong to the guest

    public UIWaiterQueueElement WaiterRoot = null!, AdminRoot = null!;
    public UIWaiterQueueFailedElement WaiterFailElement = null!, AdminFailElement = null!;

    readonly List<AgentQueueUiModel> _queueModels = [];   // by type
    bool _isEnabled;

    /// <summary>The markers of one agent.</summary>
    sealed class AgentQueueUiModel(SceneObject root, UIWaiterQueueFailedElement failed)
    {
        /// <summary>The places to which the agent will go, in his order.</summary>
        public List<IPlacement> Targets { get; } = [];

        public List<UIWaiterQueueElement> Markers { get; } = [];

        public SceneObject Root { get; } = root;

        public UIWaiterQueueFailedElement Failed { get; } = failed;

        public IPlacement? FailedTarget { get; set; }

        /// <summary>The tasks of which the markers do not tell yet.</summary>
        public IReadOnlyCollection<AgentTask>? Changed { get; set; }
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        if (_queueModels.Count == 0)
        {
            _queueModels.Add(MakeModel(AgentType.Waiter, WaiterRoot, WaiterFailElement));
            _queueModels.Add(MakeModel(AgentType.Admin, AdminRoot, AdminFailElement));
        }
        if (!_session.IsInitialized)
            return;
        _session.GameFeatures.ObserveEnabled(GameFeature.AgentQueuesVisual)
            .Subscribe(isEnabled => _isEnabled = isEnabled)
            .AddTo(OnDeactivateDisposables);
        _session.Events.OnServentaQueueChanged.AddListener(NoteChange).AddTo(OnDeactivateDisposables);
        _session.Events.OnServentaQueueDepleted.AddListener(ShowFailed).AddTo(OnDeactivateDisposables);
    }

    static AgentQueueUiModel MakeModel(AgentType agent, UIWaiterQueueElement template, UIWaiterQueueFailedElement failed)
    {
        var root = template.SceneObject.Copy(template.Transform.Parent);
        root.Name = agent.ToString();
        var model = new AgentQueueUiModel(root, failed);
        SceneObjectPool.Allocate(root, model.Markers, AssumedSize);
        SceneObjectPool.Allocate(root, model.Markers, 0);
        template.SceneObject.SetActive(false);
        return model;
    }

    /// <summary>
    /// Notes what an agent has to do. Markers follow once a frame, for a waiter who waits for a dish loses his task and gets it again
    /// within a step, and no marker may leap because of that.
    /// </summary>
    void NoteChange(GameEvents.AgentQueueChangedArgs change)
    {
        if (_isEnabled)
            _queueModels[(int)change.Agent].Changed = change.Queue;
    }

    static void UpdateMarkers(AgentQueueUiModel model)
    {
        if (model.Changed is not { } queue)
            return;
        model.Changed = null;
        model.Targets.Clear();
        foreach (var task in queue)
            if (task.Target is { } target)
                model.Targets.Add(target);
        SceneObjectPool.Allocate(model.Root, model.Markers, model.Targets.Count);
        for (var i = 0; i < model.Targets.Count; i++)
            model.Markers[i].Text.Value = StringTools.IntToString(i + 1);
    }

    /// <summary>Marks what an agent cannot take on, and lets the marks of all that he has to do before tell why.</summary>
    void ShowFailed(AgentTask task)
    {
        if (!_isEnabled)
            return;
        var model = _queueModels[(int)task.Agent];
        UpdateMarkers(model);
        model.FailedTarget = task.Target;
        model.Failed.Show(FailedSeconds);
        for (var i = 0; i < model.Targets.Count; i++)
            model.Markers[i].Bounce();
    }

    /// <summary>Markers stay over their things, also when the window gets another shape.</summary>
    protected override void OnLateUpdate()
    {
        // Without its neighbour the level has been left, and this window goes at the end of the frame.
        if (!CoreHub.IsGameRunning || !Contains<UIHUDInventoryContext>())
            return;
        foreach (var model in _queueModels)
        {
            UpdateMarkers(model);
            for (var i = 0; i < model.Targets.Count; i++)
            {
                Place(model.Markers[i].Transform, model.Markers[i].Size, model.Targets[i], CountBefore(model, i));
                model.Markers[i].SetLit(Highlighter.IsHighlighted((model.Targets[i] as Component)?.SceneObject));
            }
            if (model.Failed.Visible.Value && model.FailedTarget is { } target)
                Place(model.Failed.Transform, model.Markers[0].Size, target, CountBefore(model, model.Targets.Count, target));
        }
    }

    /// <summary>How many markers stand over the same place already.</summary>
    static int CountBefore(AgentQueueUiModel model, int end, IPlacement? target = null)
    {
        target ??= model.Targets[end];
        var count = 0;
        for (var i = 0; i < end; i++)
            if (model.Targets[i] == target)
                count++;
        return count;
    }

    /// <summary>
    /// Puts a marker beside what guests want, and above the lower edge and the panels there: on a panel, its number would seem to belong
    /// to that.
    /// </summary>
    /// <param name="level">How many markers it stands on.</param>
    void Place(Transform marker, Vector2 size, IPlacement target, int level)
    {
        var counter = CoreHub.FloatingHintManager.WorldToScreen(target.GetCounterPosition());
        marker.Position = BubbleSide.FindRoom(counter, size.Y / 2 + GapToBubble);
        var place = marker.LocalPosition;
        var lowest = ((RectTransform)Transform).Rect.Y;
        lowest = Math.Max(lowest, UpperEdgeBelow(marker, size, GetContext<UIHUDInventoryContext>().Hands.Value));
        lowest = Math.Max(lowest, UpperEdgeBelow(marker, size, GetContext<UIHUDTopbarContext>().BoostsPanel.Value));
        marker.LocalPosition = place with { Y = Math.Max(place.Y, lowest + size.Y / 2) + level * size.Y };
    }

    float UpperEdgeBelow(Transform marker, Vector2 size, Transform? panel) =>
        panel is RectTransform { SceneObject.IsActive: true } area && IsOver(area, marker.Position, size.X / 2)
            ? Transform.ToLocalPoint(area.ToWorldPoint(new(0, area.Rect.YMax, 0))).Y
            : float.MinValue;

    static bool IsOver(RectTransform panel, Vector3 marker, float radius)
    {
        var x = panel.ToLocalPoint(marker).X;
        return x > panel.Rect.X - radius && x < panel.Rect.XMax + radius;
    }
}
