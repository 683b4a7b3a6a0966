/*
 * Plays one layer of an animator as a state machine. The constructor makes a Run for each state
 * and binds the fields that their tracks name. Advance moves time from one transition to the next
 * through Move, and Show writes the outcome to the fields and the figure. While _next is set, a
 * mix leads from the values kept in Field.Before to the next state, until EndMix makes that state
 * the current one. Hooks of a state run inside these steps and may start another change, so
 * _current and _next can differ after each hook.
 */
using System.Linq;

namespace Engine;

/// <summary>A layer of an animator at work: the state it is in, and the change to the next one.</summary>
sealed class LayerPlayer
{
    /// <summary>The most states that a step passes, so that a circle of states without length ends.</summary>
    const int MostChanges = 16;

    /// <summary>A state as this animator sees it.</summary>
    sealed class Run(AnimatorState state)
    {
        public readonly AnimatorState State = state;
        public readonly List<StateBehaviour> Behaviours = [];
        public FieldTrack?[] Tracks = [];   // one for each of the layer's fields
        public FigureAnimation? Figure;
        /// <summary>
        /// Seconds of one turn; 0 when the state has neither a length of its own nor anything that
        /// lasts.
        /// </summary>
        public float Length;
        /// <summary>
        /// Below zero means that no parameter has a say in the speed.
        /// </summary>
        public int SpeedParameter = -1;
    }

    sealed class Field(AnimatedField target)
    {
        public readonly AnimatedField Target = target;
        /// <summary>
        /// Read when the layer is bound, so the scene must still be as it should look without the
        /// animator.
        /// </summary>
        public readonly Vector4 First = target.Value;
        /// <summary>
        /// The value at the moment the mix began, from which Show blends.
        /// </summary>
        public Vector4 Before;
        /// <summary>
        /// Whether the last Show left the field under the animator's hand, so that a state without
        /// a track for it still has to bring it back.
        /// </summary>
        public bool IsChanged;
    }

    readonly Animator _animator;
    readonly int _index;
    readonly AnimatorLayerData _data;
    readonly Run[] _runs;
    Field[] _fields = [];
    Run? _current, _next;
    /// <summary>
    /// The state whose figure was begun last. BeginMix clears it, so that entering the same state
    /// again begins its figure anew.
    /// </summary>
    Run? _shownFigure;
    /// <summary>
    /// _isLeaving is true while the exit hooks of a cut run, and keeps a change made by them from
    /// leaving the same state twice.
    /// </summary>
    bool _hasFigure, _isLeaving;
    double _time, _nextTime;   // turns of the state
    /// <summary>
    /// The length of the mix and how much of it has passed. A mix is begun only with a length above
    /// zero, so dividing by _mix is possible while _next is set.
    /// </summary>
    float _mix, _mixed;        // seconds

    public LayerPlayer(Animator animator, AnimatorLayerData data, int index)
    {
        (_animator, _data, _index) = (animator, data, index);
        _runs = new Run[data.States.Count];
        for (var i = 0; i < _runs.Length; i++)
        {
            var state = data.States[i];
            _runs[i] = new Run(state) { SpeedParameter = animator.Controller!.IndexOf(Animator.Hash(state.SpeedParameter)) };
            foreach (var original in state.Behaviours)
                _runs[i].Behaviours.Add(Copy(original));
        }
        BindFields();
    }

    public bool IsMixing => _next != null;

    public AnimatorTransitionInfo Transition => IsMixing ? new(_mix, _mixed / _mix) : default;

    /// <summary>
    /// Before the first Advance no state is entered yet, and the first one is reported in its
    /// place.
    /// </summary>
    public AnimatorStateInfo CurrentInfo => InfoOf(_current ?? (_runs.Length > 0 ? _runs[0] : null), _time);

    public AnimatorStateInfo NextInfo => InfoOf(_next, _nextTime);

    /// <summary>
    /// Calls no exit hooks and leaves the fields as they are. The next Advance enters the first
    /// state again.
    /// </summary>
    public void Reset()
    {
        _current = null;
        _next = null;
        _time = 0;
    }

    public void Collect<T>(List<T> into) where T : class
    {
        foreach (var run in _runs)
            foreach (var behaviour in run.Behaviours)
                if (behaviour is T found)
                    into.Add(found);
    }

    public void Tell(Action<StateBehaviour> hook)
    {
        foreach (var run in _runs)
            foreach (var behaviour in run.Behaviours)
                hook(behaviour);
    }

    public void Play(int state, double at)
    {
        if (Find(state) is not { } run)
            return;
        // A state that is already there must be left first, which BeginMix does as a cut of 0
        // seconds.
        if (_current != null)
            BeginMix(run, 0, at);
        else
        {
            (_current, _time) = (run, at);
            Enter(run, at);
        }
    }

    public void CrossFade(int state, float seconds, float at, float mixed)
    {
        if (Find(state) is not { } run)
            return;
        if (seconds <= 0 || _current == null)
        {
            Play(state, at);
            return;
        }
        if (_next == run)
        {
            // The change is only aimed anew, for example by code of the state that begins it somewhere else.
            _nextTime = at;
            _mix = seconds;
            _mixed = mixed * seconds;
            return;
        }
        BeginMix(run, seconds, at);
        // The enter hooks may have gone elsewhere, so the mix is moved ahead only if it is still
        // this one. A mixed of 0.25 with 0.4 seconds starts it at 0.1 seconds.
        if (_next == run)
            _mixed = mixed * seconds;
    }

    /// <summary>Moves on by seconds of the animator, which are negative when it runs backwards.</summary>
    public void Advance(float seconds)
    {
        if (_runs.Length == 0)
            return;
        // Remembered from before the step: a state first reached during it gets its enter hooks
        // now and its first update in the next Advance.
        var (current, next) = (_current, _next);
        if (current == null)
            Play(_runs[0].State.Hash, StartOf(_runs[0]));
        Move(seconds, MostChanges);
        if (_current != null && (_current == current || _current == next))
            Update(_current, _time);
        if (_next != null && _next == next)
            Update(_next, _nextTime);
    }

    /// <summary>Moves on, from one possible transition to the next.</summary>
    void Move(float seconds, int changes)
    {
        // Code on a state may switch the object off, which ends the movement.
        while (_current != null)
        {
            var wait = Math.Abs(seconds);
            // FindTransition shortens wait to the moment of the transition it returns. Past the
            // limit none is sought, and the remaining time goes by in one piece.
            var transition = changes-- > 0 ? FindTransition(seconds < 0, ref wait) : null;
            // A mix that ends first, or at the same moment, is finished before a transition is
            // followed. With 0.5 seconds to go, 0.2 left of the mix and a transition in 0.3, the
            // steps are 0.2, 0.1 and 0.2.
            if (IsMixing && _mix - _mixed <= wait)
                (transition, wait) = (null, _mix - _mixed);
            var step = seconds < 0 ? -wait : wait;
            MoveTimes(step);
            seconds -= step;
            // After a transition the loop goes round even with no seconds left, so that one that
            // is possible at once from the new state is followed in the same step.
            if (transition != null)
                Follow(transition);
            else if (seconds == 0)
                return;
        }
    }

    /// <summary>Writes the present moment into the scene.</summary>
    public void Show()
    {
        // During a mix only the tracks of the next state are read. The state being left stands
        // still in Field.Before, though its time moves on for its hooks.
        if ((_next ?? _current) is not { } run)
            return;
        var weight = IsMixing ? _mixed / _mix : 1;
        var seconds = SecondsOf(run, run == _next ? _nextTime : _time);
        for (var i = 0; i < _fields.Length; i++)
        {
            var (field, track) = (_fields[i], run.Tracks[i]);
            if (track == null && !field.IsChanged)
                continue;
            // What the state does not mention returns to how it was before the animator touched it.
            var value = track?.Evaluate(seconds) ?? field.First;
            field.Target.Value = weight < 1 ? Vector4.Lerp(field.Before, value, weight) : value;
            // With no track and the mix over, First has just been written in full. The field is
            // then let go, and other code may change it undisturbed.
            field.IsChanged = track != null || weight < 1;
        }
        if (_shownFigure != run)
            ChangeFigure(run);
        if (_hasFigure)
            _animator.Figure?.Show(_index, run.Figure?.TimeAt(seconds) ?? 0, weight);
    }

    void ChangeFigure(Run run)
    {
        _shownFigure = run;
        if (_hasFigure)
            _animator.Figure?.Begin(_index, run.Figure);
    }

    /// <summary>The transition that is possible first, within the given seconds.</summary>
    AnimatorTransition? FindTransition(bool backwards, ref float within)
    {
        // During a mix the transitions of the next state count, not those of the one being left.
        // Those from any state come first and so win when two are possible at the same moment.
        AnimatorTransition? first = null;
        var run = _next ?? _current!;
        foreach (var t in _data.FromAny)
            if (t.Target != run.State.Hash)
                Consider(t, run, backwards, ref first, ref within);
        foreach (var t in run.State.Transitions)
            Consider(t, run, backwards, ref first, ref within);
        return first;
    }

    void Consider(AnimatorTransition transition, Run run, bool backwards, ref AnimatorTransition? first, ref float within)
    {
        if (!_animator.Allows(transition))
            return;
        var wait = transition.At is { } at ? SecondsUntil(run, at, backwards) : 0;
        // The first find may fall exactly on the end of the step; a later one must be strictly
        // sooner to replace it.
        if (first == null ? wait > within : wait >= within)
            return;
        (first, within) = (transition, wait);
    }

    float SecondsUntil(Run run, float at, bool backwards)
    {
        if (run.Length <= 0)
            return 0;
        var time = run == _next ? _nextTime : _time;
        var rate = SpeedOf(run) / run.Length * (backwards ? -1 : 1);
        if (rate == 0)
            return float.PositiveInfinity;
        // Backwards the mark is mirrored: an at of 0.75 lies at 0.25. From time 0.9 at half a turn
        // a second, that takes 0.65 / 0.5 = 1.3 seconds.
        if (rate < 0)
            return (float)Math.Max(0, (time - (1 - at)) / -rate);
        double end = at;
        // The mark comes round in each turn. With an at of 0.75, time 2.5 waits for 2.75, but time
        // 2.9 has passed it and waits for 3.75.
        if (run.State.Loops)
            end += Math.Floor(time) + (time - Math.Floor(time) > at ? 1 : 0);
        return (float)Math.Max(0, (end - time) / rate);
    }

    void MoveTimes(float seconds)
    {
        _time = Moved(_current!, _time, seconds);
        if (_next == null)
            return;
        _nextTime = Moved(_next, _nextTime, seconds);
        // A mix goes forward even when the animator runs backwards.
        _mixed += Math.Abs(seconds);
        if (_mixed >= _mix)
            EndMix();
    }

    double Moved(Run run, double time, float seconds)
    {
        // A state without length counts as being at its end.
        if (run.Length <= 0)
            return 1;
        time += seconds * SpeedOf(run) / run.Length;
        // The time is not held at 1, so a state that does not loop goes on counting after its end;
        // SecondsOf holds the picture there.
        return run.State.Loops ? time : Math.Max(0, time);
    }

    void Follow(AnimatorTransition transition)
    {
        // Comes before BeginMix, which runs hooks of the states, and is done even when no state
        // has the target's hash.
        _animator.UseTriggers(transition);
        if (Find(transition.Target) is { } run)
            BeginMix(run, transition.Mix, StartOf(run));
    }

    void BeginMix(Run run, float seconds, double at)
    {
        // Brings the fields to the present moment, because a mix takes its start from what they
        // hold and not from the old state's tracks.
        Show();
        _shownFigure = null;
        if (IsMixing)
            EndMix();
        // The exit hooks in EndMix may have switched the object off.
        if (_current == null)
            return;
        if (seconds <= 0)
        {
            // When an exit hook itself calls Play, that inner call skips Leave and sets the new
            // state. The outer call then gets false and gives up, so the inner choice stands.
            if (!_isLeaving && !Leave(_current))
                return;
            (_current, _time) = (run, at);
        }
        else
        {
            foreach (var field in _fields)
                field.Before = field.Target.Value;
            _next = run;
            _nextTime = at;
            _mix = seconds;
            _mixed = 0;
        }
        Enter(run, at);
    }

    /// <summary>Leaves a state. False when its code has gone elsewhere meanwhile, or has switched the object off.</summary>
    bool Leave(Run run)
    {
        _isLeaving = true;
        Exit(run, _time);
        // Reached even when a hook throws, since Guard catches it.
        _isLeaving = false;
        return _current == run;
    }

    void EndMix()
    {
        var (left, leftTime) = (_current!, _time);
        _current = _next;
        _time = _nextTime;
        _next = null;
        // Comes last, so that the exit hooks find the new state in place and may begin another
        // change from it.
        Exit(left, leftTime);
    }

    // Code of a state may do anything here, even switch the object off.

    void Enter(Run run, double time)
    {
        foreach (var b in run.Behaviours)
            Guard(b, InfoOf(run, time), static (b, a, info, layer) => b.OnStateEnter(a, info, layer));
    }

    void Update(Run? run, double time)
    {
        if (run == null)
            return;
        foreach (var b in run.Behaviours)
            Guard(b, InfoOf(run, time), static (b, a, info, layer) => b.OnStateUpdate(a, info, layer));
    }

    void Exit(Run run, double time)
    {
        foreach (var b in run.Behaviours)
            Guard(b, InfoOf(run, time), static (b, a, info, layer) => b.OnStateExit(a, info, layer));
    }

    /// <summary>
    /// An exception in one hook is logged, and the other behaviours and the step itself go on.
    /// </summary>
    void Guard(StateBehaviour behaviour, AnimatorStateInfo info, Action<StateBehaviour, Animator, AnimatorStateInfo, int> hook)
    {
        try
        {
            hook(behaviour, _animator, info, _index);
        }
        catch (Exception e)
        {
            Log.Exception(e, _animator);
        }
    }

    /// <summary>How fast a state runs; its own speed times that of its parameter.</summary>
    float SpeedOf(Run run) => run.State.Speed * (run.SpeedParameter < 0 ? 1 : _animator.ValueAt(run.SpeedParameter));

    /// <summary>
    /// Begins at the end when time will run backwards. The animator's speed counts too: two
    /// negative speeds cancel out and the state begins at 0.
    /// </summary>
    double StartOf(Run run) => SpeedOf(run) * _animator.Speed < 0 ? 1 : 0;

    /// <summary>
    /// Turns become seconds within one turn. For 2 seconds, time 2.25 gives 0.5 in a loop; without
    /// a loop, 1.5 gives 2.
    /// </summary>
    static float SecondsOf(Run run, double time) =>
        (float)((run.State.Loops ? time - Math.Floor(time) : Math.Clamp(time, 0, 1)) * run.Length);

    AnimatorStateInfo InfoOf(Run? run, double time) =>
        run == null ? default : new(run.State.Hash, run.State.Tag, run.Length, run.State.Loops, run.State.Speed, (float)time);

    Run? Find(int state)
    {
        foreach (var run in _runs)
            if (run.State.Hash == state)
                return run;
        return null;
    }

    void BindFields()
    {
        var fields = new List<(string Object, string Field, Field Bound)>();
        foreach (var track in _runs.SelectMany(r => r.State.Tracks))
        {
            // States that change the same field share one entry, so its First and Before hold
            // across all of them.
            if (fields.Exists(f => f.Object == track.Object && f.Field == track.Field))
                continue;
            if (track.Bind(_animator.SceneObject, out var problem) is { } target)
                fields.Add((track.Object, track.Field, new(target)));
            else
                Log.Error($"{_animator.Controller!.Name}: {problem}.", _animator);
        }
        _fields = fields.ConvertAll(f => f.Bound).ToArray();
        foreach (var run in _runs)
        {
            // Keeps the order of _fields, since Show pairs the two by index. A state that does not
            // change a field has null there.
            run.Tracks = fields.ConvertAll(f => run.State.Tracks.Find(t => t.Object == f.Object && t.Field == f.Field)).ToArray();
            if (run.State.Figure != "")
                run.Figure = FindAnimation(run.State.Figure);
            _hasFigure |= run.Figure != null;
            // Without a length of its own a state lasts as long as its longest piece: a figure of
            // 1.2 and tracks of 0.3 give 1.2. DefaultIfEmpty yields 0 where Max would throw for
            // want of tracks.
            run.Length = run.State.Length > 0 ? run.State.Length
                : Math.Max(run.Figure?.Length ?? 0, run.State.Tracks.Select(t => t.Length).DefaultIfEmpty().Max());
        }
    }

    FigureAnimation? FindAnimation(string name)
    {
        if (_animator.Figure is not { } figure)
            return null;
        if (figure.Data.FindAnimation(name) is { } found)
            return found;
        var hint = Nearest.Hint(name, figure.Data.Animations.Select(a => a.Name));
        Log.Error($"{_animator.Controller!.Name}: {figure.Data.Name} has no animation \"{name}\"{hint}.", _animator);
        return null;
    }

    /// <summary>
    /// Gives each player its own behaviours, so that what they note in their fields is not shared
    /// through the state's data. The true lets a constructor that is not public serve as well.
    /// </summary>
    static StateBehaviour Copy(StateBehaviour original)
    {
        var copy = (StateBehaviour)Activator.CreateInstance(original.GetType(), true)!;
        AuthoredField.CopyAll(original, copy, static o => o);
        return copy;
    }
}
