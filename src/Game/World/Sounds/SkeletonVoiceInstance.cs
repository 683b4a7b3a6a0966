using System.Linq;
using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Gives a figure its voice. It speaks when its animator comes into a state with an <see cref="AnimationStartDetector"/>, whose tag
/// says what: "Happy" is "event:/Voice/Girl/Happy" for all with a girl's voice, or that of one skin. Nobody says two things at once.
/// </summary>
[Requires(typeof(Animator))]
public sealed class SkeletonVoiceInstance : Behaviour, IContentCheck
{
    const string Voices = "event:/Voice/";

    // What the sound says about itself.
    const string NoLoop = "NoLoop", AsyncLoop = "AsyncLoop", SyncExit = "SyncExit";

    /// <summary>Whose voice it is. Without it, that of the figure's name.</summary>
    [Authored] string _character = "";
    string _skin = "";
    EventInstance _voice;
    int _voiceState, _loopingState;   // hashes; 0 for none
    bool _isOnceAState, _endsWithState;

    protected override void OnWake()
    {
        if (Get<FigureRenderer>() is not { Data: { } figure } renderer)
        {
            DestroyNow();
            return;
        }
        if (_character == "")
            _character = KindOf(figure.Name);
        _skin = renderer.InitialSkin;
        foreach (var state in Get<Animator>()!.GetBehaviours<AnimationStartDetector>())
        {
            state.OnEnter += (_, info, _, turn) => EnterState(info, turn);
            state.OnExit += (_, info, _) => LeaveState(info);
        }
    }

    /// <summary>"waiter_red" speaks like all waiters.</summary>
    static string KindOf(string figure)
    {
        var name = figure[(figure.LastIndexOf('/') + 1)..];
        return name.LastIndexOf('_') is > 0 and var bar ? name[..bar] : name;
    }

    public void CheckContent(Action<string> report)
    {
        if (Get<FigureRenderer>() is not { Data: { } figure })
            return;
        var character = _character == "" ? KindOf(figure.Name) : _character;
        var voices = SoundSystem.EventPaths.Where(static path => path.StartsWith(Voices)).Select(static path => path[Voices.Length..path.IndexOf('/', Voices.Length)]).ToHashSet();
        if (!voices.Contains(character))
            report($"character: there is no voice \"{character}\", but {string.Join(", ", voices.Order())}");
    }

    void EnterState(AnimatorStateInfo state, int turn)
    {
        if (state.Hash == _loopingState || (turn > 0 && _isOnceAState && state.Hash == _voiceState))
            return;
        Speak(state.Tag, state.Hash);
    }

    void LeaveState(AnimatorStateInfo state)
    {
        if (_endsWithState && state.Hash == _voiceState)
            ShutUp();
    }

    /// <summary>A voice that does not exist changes nothing: who speaks goes on.</summary>
    void Speak(string what, int state)
    {
        var path = $"{Voices}{_character}/{_skin}/{what}";
        if (!SoundSystem.HasEvent(path))
            path = $"{Voices}{_character}/{what}";
        if (!SoundSystem.HasEvent(path) || SoundController.Instance is not { } sounds)
            return;
        ShutUp();
        _voiceState = state;
        _voice = sounds.CreateSoundEvent(new(path), start: true);
        _voice.GetDescription(out var sound);
        if (sound == null)
            return;
        _isOnceAState = sound.HasProperty(NoLoop);
        _endsWithState = sound.HasProperty(SyncExit);
        if (sound.HasProperty(AsyncLoop))
            _loopingState = state;
    }

    protected override void OnUpdate()
    {
        if (_loopingState == 0)
            return;
        if (!_voice.IsValid || _voiceState != _loopingState)
            _loopingState = 0;
        else if (_voice.PlaybackState == PlaybackState.Stopped)
            _voice.Start();
    }

    public void ShutUp(StopMode mode = StopMode.Immediate)
    {
        (_voiceState, _loopingState, _isOnceAState, _endsWithState) = (0, 0, false, false);
        if (_voice.IsValid)
            _voice.Stop(mode);
        SoundEventTools.StopAndRelease(ref _voice, immediately: false);
    }

    protected override void OnDisable() => ShutUp();
}
