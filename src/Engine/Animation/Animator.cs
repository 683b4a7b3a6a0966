using System.Linq;

namespace Engine;

/// <summary>
/// Shows the states of an <see cref="AnimatorController"/> on its object: code sets parameters, the controller says
/// what follows from them. It moves with the game by itself, or by <see cref="Step"/> while it is switched off.
/// Parameters and states that the controller does not have are ignored.
/// </summary>
public sealed class Animator : Behaviour, IContentCheck
{
    [Authored] AnimatorController? _controller;
    [Authored] float _speed = 1;
    [Authored] bool _isUnscaled, _keepsStateWhenInactive;
    float[] _values = [];
    LayerPlayer[] _layers = [];
    AnimatorController? _bound;
    IFigureOwner? _figureOwner;

    public AnimatorController? Controller
    {
        get => _controller;
        set
        {
            if (_controller == value)
                return;
            _controller = value;
            Unbind();
        }
    }

    /// <summary>Factor of time; negative plays backwards.</summary>
    public float Speed { get => _speed; set => _speed = value; }

    /// <summary>Whether the animator also moves while the game stands still.</summary>
    public bool IsUnscaled { get => _isUnscaled; set => _isUnscaled = value; }

    /// <summary>Whether an object that becomes active again goes on where it was, instead of beginning anew.</summary>
    public bool KeepsStateWhenInactive { get => _keepsStateWhenInactive; set => _keepsStateWhenInactive = value; }

    /// <summary>The number that stands for the name of a state or a parameter, the same in every run.</summary>
    public static int Hash(string name)
    {
        var hash = 2166136261;
        foreach (var c in name)
            hash = (hash ^ c) * 16777619;
        return name == "" ? 0 : (int)hash;
    }

    public IReadOnlyList<AnimatorParameter> Parameters => _controller?.Parameters ?? (IReadOnlyList<AnimatorParameter>)[];

    public int LayerCount => _controller?.Layers.Count ?? 0;

    public void SetFloat(int parameter, float value) => Write(parameter, value);
    public void SetFloat(string parameter, float value) => Write(Hash(parameter), value);
    public void SetInteger(int parameter, int value) => Write(parameter, value);
    public void SetInteger(string parameter, int value) => Write(Hash(parameter), value);
    public void SetBool(int parameter, bool value) => Write(parameter, value ? 1 : 0);
    public void SetBool(string parameter, bool value) => Write(Hash(parameter), value ? 1 : 0);

    /// <summary>Sets a trigger, which stays set until a transition uses it.</summary>
    public void SetTrigger(int parameter) => Write(parameter, 1);
    public void SetTrigger(string parameter) => Write(Hash(parameter), 1);
    public void ResetTrigger(int parameter) => Write(parameter, 0);
    public void ResetTrigger(string parameter) => Write(Hash(parameter), 0);

    public float GetFloat(int parameter) => Read(parameter);
    public float GetFloat(string parameter) => Read(Hash(parameter));
    public int GetInteger(int parameter) => (int)Read(parameter);
    public int GetInteger(string parameter) => (int)Read(Hash(parameter));
    public bool GetBool(int parameter) => Read(parameter) != 0;
    public bool GetBool(string parameter) => Read(Hash(parameter)) != 0;

    public bool HasState(int state, int layer = 0) => layer < LayerCount && _controller!.Layers[layer].Find(state) != null;

    /// <summary>Goes to a state at once; it shows with the next step.</summary>
    /// <param name="normalizedTime">The part of the state to begin at, 1 for its end.</param>
    public void Play(int state, int layer = 0, float normalizedTime = 0) => LayerAt(layer)?.Play(state, normalizedTime);

    public void Play(string state, int layer = 0, float normalizedTime = 0) => Play(Hash(state), layer, normalizedTime);

    /// <summary>Lets the present look give way to a state within the given seconds.</summary>
    /// <param name="normalizedTime">The part of the new state to begin at.</param>
    /// <param name="mixed">How much of the change has already happened, 0 to 1.</param>
    public void CrossFade(int state, float seconds, int layer = 0, float normalizedTime = 0, float mixed = 0) =>
        LayerAt(layer)?.CrossFade(state, seconds, normalizedTime, mixed);

    public bool IsInTransition(int layer = 0) => LayerAt(layer)?.IsMixing ?? false;

    public AnimatorTransitionInfo GetTransition(int layer = 0) => LayerAt(layer)?.Transition ?? default;

    /// <summary>The present state; during a transition the one that is left.</summary>
    public AnimatorStateInfo GetCurrentState(int layer = 0) => LayerAt(layer)?.CurrentInfo ?? default;

    /// <summary>The state that is coming during a transition, else none.</summary>
    public AnimatorStateInfo GetNextState(int layer = 0) => LayerAt(layer) is { IsMixing: true } l ? l.NextInfo : default;

    /// <summary>The code on the states, in the order of the controller.</summary>
    public List<T> GetBehaviours<T>() where T : class
    {
        var found = new List<T>();
        if (!Bind())
            return found;
        foreach (var layer in _layers)
            layer.Collect(found);
        return found;
    }

    /// <summary>Returns to the first states and to the first values of all parameters.</summary>
    public void Rebind()
    {
        if (!Bind())
            return;
        for (var i = 0; i < _values.Length; i++)
            _values[i] = _controller!.Parameters[i].Default;
        foreach (var layer in _layers)
            layer.Reset();
    }

    /// <summary>Moves on by hand. 0 seconds makes what was set just now take effect at once.</summary>
    public void Step(float seconds)
    {
        if (!Bind())
            return;
        foreach (var layer in _layers)
            layer.Advance(seconds * _speed);
        foreach (var layer in _layers)
            layer.Show();
    }

    internal void StepWithFrame() => Step(_isUnscaled ? Time.UnscaledDelta : Time.Delta);

    protected internal override void OnEnable()
    {
        Animators.Add(this);
        if (!Bind())
            return;
        foreach (var layer in _layers)
            layer.Tell(static b => b.OnEnable());
    }

    protected internal override void OnDisable()
    {
        Animators.Remove(this);
        foreach (var layer in _layers)
            layer.Tell(static b => b.OnDisable());
        if (!SceneObject.IsActive && !_keepsStateWhenInactive && !IsDestroyed)
            Rebind();
    }

    internal float ValueAt(int parameter) => _values[parameter];

    internal bool Allows(AnimatorTransition transition)
    {
        foreach (var c in transition.Conditions)
        {
            if (c.Parameter < 0)
                return false;
            var value = _values[c.Parameter];
            var holds = c.Kind switch
            {
                ConditionKind.Is => value == c.Value,
                ConditionKind.Not => value != c.Value,
                ConditionKind.Above => value > c.Value,
                _ => value < c.Value,
            };
            if (!holds)
                return false;
        }
        return true;
    }

    internal void UseTriggers(AnimatorTransition transition)
    {
        foreach (var c in transition.Conditions)
            if (_controller!.Parameters[c.Parameter].Type == ParameterType.Trigger)
                _values[c.Parameter] = 0;
    }

    bool Bind()
    {
        if (_controller == null)
            return false;
        if (_bound == _controller && _figureOwner?.Figure == Figure)
            return true;
        if (_bound != _controller)
        {
            _values = new float[_controller.Parameters.Count];
            for (var i = 0; i < _values.Length; i++)
                _values[i] = _controller.Parameters[i].Default;
        }
        _bound = _controller;
        _figureOwner = SceneObject.GetInChildren<IFigureOwner>(true);
        Figure = _figureOwner?.Figure;
        _layers = new LayerPlayer[_controller.Layers.Count];
        for (var i = 0; i < _layers.Length; i++)
            _layers[i] = new LayerPlayer(this, _controller.Layers[i], i);
        return true;
    }

    /// <summary>The figure that states play animations on: on this object, or the first below.</summary>
    internal Figure? Figure { get; private set; }

    void IContentCheck.CheckContent(Action<string> report)
    {
        var owner = SceneObject.GetInChildren<IFigureOwner>(true);
        foreach (var state in (_controller?.Layers ?? []).SelectMany(l => l.States))
        {
            if (state.Figure != "" && owner == null)
                report($"state {state.Name}: no figure below it");
            // A figure without any animation was told of already: its drawing is missing.
            if (state.Figure != "" && owner?.Data is { Animations.Count: > 0 } figure && figure.FindAnimation(state.Figure) == null)
            {
                var hint = Nearest.Hint(state.Figure, figure.Animations.ConvertAll(a => a.Name));
                report($"state {state.Name}: {figure.Name} has no animation \"{state.Figure}\"{hint}");
            }
            foreach (var track in state.Tracks)
                if (track.Bind(SceneObject, out var problem) == null)
                    report($"state {state.Name}: {problem}");
        }
    }

    void Unbind()
    {
        _bound = null;
        _layers = [];
        _values = [];
    }

    LayerPlayer? LayerAt(int layer) => Bind() && layer >= 0 && layer < _layers.Length ? _layers[layer] : null;

    void Write(int parameter, float value)
    {
        if (Bind() && _controller!.IndexOf(parameter) is var i and >= 0)
            _values[i] = value;
    }

    float Read(int parameter) => Bind() && _controller!.IndexOf(parameter) is var i and >= 0 ? _values[i] : 0;
}

/// <summary>The animators that move with the frame.</summary>
static class Animators
{
    static readonly List<Animator?> _running = [];

    static Animators() => GameLoop.OnReset(_running.Clear);

    public static void Add(Animator animator) => _running.Add(animator);

    public static void Remove(Animator animator)
    {
        var i = _running.IndexOf(animator);
        if (i >= 0)
            _running[i] = null;   // the list may be running just now
    }

    public static void Update()
    {
        var count = _running.Count;
        for (var i = 0; i < count; i++)
        {
            if (_running[i] is { } animator)
                Guarded.Call(animator, static a => a.StepWithFrame());
        }
        _running.RemoveAll(static a => a == null);
    }
}
