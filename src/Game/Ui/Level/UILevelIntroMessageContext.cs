using System.Linq;
using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.World;
using SVCore;

namespace Game.Ui;

/// <summary>
/// The administrator says what is special about the day and what the level asks for, while its clock stands still. Then everything flies
/// to its place in the upper bar. A click or a key is enough to begin at once.
/// </summary>
[GameHotkeyBlocker]
public sealed class UILevelIntroMessageContext : BaseUIContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [InjectMark] readonly RestaurantContext _restaurant = null!;

    const float SpeechHeight = 1.5f;       // of a mouth, in the world
    const double SecondsToLight = 0.5;
    const float SecondsForWord = 0.3f;

    /// <summary>Seconds for which the message stays besides the time that its words take.</summary>
    [Authored] float _secondsToLive = 5;
    [Authored] float _objectiveAnimationPeriod = 0.9f;

    readonly AsyncTaskGate _closePromise = new(AsyncTaskGate.Mode.Exception);
    readonly TransformProperty _animatedObjectsBase = new(), _anchor = new();
    readonly TransformProperty _objectiveValueObj = new(), _objectiveValueParent = new();
    readonly TransformProperty _objectiveIconObj = new(), _objectiveIconParent = new();
    readonly BoolProperty _isBubbleVisible = new(), _showObjectives = new(), _hasIdea = new();
    readonly FloatProperty _showPhase = new(), _objectivesAnimationPhase = new();
    readonly SpriteProperty _objectiveIcon = new();
    readonly LocalizedStringProperty _objectiveDesc = new(), _idea = new();
    readonly IntProperty _objectiveValue = new();
    readonly ListProperty<ConstraintsElement> _constraints = new();
    readonly Dictionary<Transform, Vector3> _homes = [];
    readonly SerialDisposable _light = new();
    UIHUDTopbarContext _topbar = null!;
    ServentaAgentView? _agentView;
    double _seenSeconds;
    float _secondsToRead;
    bool _isLit;

    public sealed class ConstraintsElement : BaseListElementData
    {
        readonly SpriteProperty _icon = new();
        readonly TransformProperty _iconObj = new(), _iconParent = new();
        readonly LocalizedStringProperty _desc = new();

        public ConstraintsElement() { }

        public ConstraintsElement(LevelConstraintsDB.ConstraintDescriptor? constraint)
        {
            _icon.Value = constraint?.Sprite;
            _desc.Value = constraint?.Description ?? default;
        }

        public Transform? IconObj => _iconObj.Value;

        public Transform? IconParent => _iconParent.Value;
    }

    /// <summary>Ends the message, for the player has read it.</summary>
    [GameHotkey(InputActionType.NavBack)]
    public void Skip() => _seenSeconds = double.MaxValue;

    protected override void OnShadowClicked() => Skip();

    protected override void OnActivate()
    {
        base.OnActivate();
        _topbar = GetContext<UIHUDTopbarContext>();
        _secondsToRead = _secondsToLive;   // a level without a goal says nothing
        if (_session.LevelConfig is { } level)
            ShowObjectives(level);
        var staff = ServentaAgentView.Views;
        _agentView = staff.GetValueOrDefault(AgentType.Admin) ?? staff.GetValueOrDefault(AgentType.Waiter);
        Highlighter.UnhighlightAll();
        Light(true);
        OnDeactivateDisposables.Add(Disposable.Create(() => Light(false)));
        _session.Events.OnCharacterDialog.Invoke();
        CoreHub.TimeTools.PauseModel(true);
        OnDeactivateDisposables.Add(Disposable.Create(static () => CoreHub.TimeTools.PauseModel(false)));
        _seenSeconds = 0;
        _showPhase.Value = 0;
    }

    void Light(bool isLit)
    {
        if (_isLit == isLit)
            return;
        _isLit = isLit;
        _light.Disposable = isLit ? LightSpeaker() : null;
    }

    /// <summary>Lifts the speaker and the desk out of the dark. The room is light again before they step back into it.</summary>
    IDisposable LightSpeaker()
    {
        var lit = new List<SceneObject?> { SceneObject, _agentView?.SceneObject };
        if (_restaurant.View is { } room)
        {
            // Without their carpets, which would float over the dark.
            lit.AddRange(room.GetPlacements<ReceptionViewPlacement>().Select(static desk => desk.SceneObject));
            lit.AddRange(room.GetPlacements<StallViewPlacement>().Select(static stall => stall.SceneObject));
        }
        var lights = new CompositeDisposable(lit.Select(static o => Highlighter.Hold(o)));
        return Disposable.Create(() => PutOutAsync(lit, lights).Forget());
    }

    static async Task PutOutAsync(List<SceneObject?> lit, IDisposable lights)
    {
        foreach (var o in lit)
            if (o.IsAlive())
                Highlighter.SetDark(o, false);
        if (!CoreHub.PauseManager.IsPaused)   // the window of a pause has a shadow of its own
            await Wait.UnscaledSeconds(SecondsToLight);
        lights.Dispose();
    }

    protected override void OnPlayShow()
    {
        base.OnPlayShow();
        _isBubbleVisible.Value = true;
        _showObjectives.Value = true;
    }

    protected override void OnDeactivate()
    {
        _agentView = null;
        _session.Events.OnStartDialogComplete.Invoke();
        base.OnDeactivate();
    }

    void ShowObjectives(LevelJConfig level)
    {
        _idea.Value = FindIdea(level.Number);
        _hasIdea.Value = !_idea.Value.IsEmpty;
        var goal = _databases.LevelTargetsDB[level.TargetConfig.Target];
        _objectiveIcon.Value = goal?.Sprite;
        _objectiveDesc.Value = goal?.Description ?? default;
        _objectiveValue.Value = level.TargetConfig.Value;
        _objectivesAnimationPhase.Value = 0;
        TakeHome(_objectiveIconObj.Value, _objectiveIconParent.Value);
        TakeHome(_objectiveValueObj.Value, _objectiveValueParent.Value);
        _topbar.SetObjectivesVisible(false);
        // Their pictures may still lie where they flew the last time.
        if (_animatedObjectsBase.Value is { } flown)
            for (var i = flown.ChildCount - 1; i >= 0; i--)
                flown.GetChild(i).SceneObject.Destroy();
        _constraints.Clear();
        var words = CountWords(_idea.Value) + CountWords(_objectiveDesc.Value);
        foreach (var constraint in level.ConstraintsConfig.List)
        {
            var rule = _databases.LevelConstraintsDB[constraint];
            _constraints.Add(new(rule));
            words += CountWords(rule?.Description ?? default);
        }
        _secondsToRead = _secondsToLive + SecondsForWord * words;
    }

    static int CountWords(LocalizedString text) => text.Get().Split(' ', StringSplitOptions.RemoveEmptyEntries).Length;

    /// <summary>What is special about the day of this level. Empty for a level without such a text.</summary>
    static LocalizedString FindIdea(LevelId level)
    {
        var key = $"level/{level}";
        return Texts.Find(nameof(LocKeys.Dialogs), key) == null ? default : new(nameof(LocKeys.Dialogs), key);
    }

    void TakeHome(Transform? flying, Transform? parent)
    {
        if (!flying.IsAlive() || !parent.IsAlive())
            return;
        flying.SetParent(parent, false);
        if (!_homes.TryGetValue(flying, out var home))
        {
            home = flying.LocalPosition;
            _homes[flying] = home;
        }
        flying.LocalPosition = home;
        flying.LocalScale = Vector3.One;
        flying.SceneObject.SetActive(true);
    }

    protected override void OnUpdate()
    {
        if (!IsActivated)
            return;
        if (_agentView.IsAlive() && _anchor.Value is { } anchor)
        {
            var mouth = _agentView.Transform.Position + new Vector3(0, SpeechHeight, 0);
            anchor.Position = CoreHub.FloatingHintManager.WorldToScreen(mouth);
        }
        // A pause lies over all this, and the player reads on when he is back.
        var isPaused = CoreHub.PauseManager.IsPaused;
        if (!_closePromise.IsBusy)
            Light(!isPaused);
        if (!isPaused)
            _seenSeconds += Time.UnscaledDelta;
        _showPhase.Value = (float)Math.Clamp(_seenSeconds / _secondsToRead, 0, 1);
        // Asked in every frame, for the window cannot close while the state changes.
        if (_closePromise.IsBusy || CoreHub.States.IsBusy)
            return;
        if (!_session.GameFeatures.IsEnabled(GameFeature.LevelIntroMessage))
            CloseAtOnce();
        else if (_showPhase.Value >= 1)
            _closePromise.Run(AnimateAndClose).Forget();
    }

    void CloseAtOnce()
    {
        _topbar.SetObjectivesVisible(true);
        _showObjectives.Value = false;
        Deactivate<UILevelIntroMessageContext>();
    }

    async Task AnimateAndClose()
    {
        try
        {
            await FlyToTopbar(GetOnDeactivateCancellationToken());
        }
        finally
        {
            CloseAtOnce();
        }
    }

    async Task FlyToTopbar(CancellationToken token)
    {
        var flights = new List<(Transform Flying, Vector3 Start, Vector3 Goal)>();
        Add(_objectiveIconObj.Value, _topbar.GetObjectiveIconPosition());
        Add(_objectiveValueObj.Value, _topbar.GetObjectiveValuePosition());
        for (var i = 0; i < _constraints.Count; i++)
            Add(_constraints[i].IconObj, _topbar.GetConstraintValuePosition(i));
        _isBubbleVisible.Value = false;
        Light(false);
        CoreHub.TimeTools.PauseModel(false);
        for (var elapsed = 0f; elapsed < _objectiveAnimationPeriod; elapsed += Time.UnscaledDelta)
        {
            var phase = elapsed / _objectiveAnimationPeriod;
            phase *= phase;
            _objectivesAnimationPhase.Value = phase;
            foreach (var (flying, start, goal) in flights)
                if (flying.IsAlive())
                    flying.Position = Vector3.Lerp(start, goal, phase);
            await Wait.NextFrame(token);
        }

        void Add(Transform? flying, Vector3 goal)
        {
            if (!flying.IsAlive())
                return;
            if (_animatedObjectsBase.Value is { } air)
                flying.SetParent(air, true);
            flights.Add((flying, flying.Position, goal));
        }
    }
}
