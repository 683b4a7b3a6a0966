using System.Linq;
using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Gives a figure its voice. It speaks when its animator comes into a state with an <see cref="AnimationStartDetector"/>, and the tag of
/// the state says what: with "Happy" a girl says "event:/Voice/Girl/Happy". A skin can have a voice of its own, which lies below its
/// name. No figure says two things at once.
/// </summary>
[Requires(typeof(Animator))]
public sealed class SkeletonVoiceInstance : Behaviour, IContentCheck
{
    const string Voices = "event:/Voice/";

    // Properties of a sound.
    const string NoLoop = "NoLoop";         // it is heard once, however often the state is repeated
    const string AsyncLoop = "AsyncLoop";   // it begins anew whenever it is over
    const string SyncExit = "SyncExit";     // it ends with the state

    [Authored] string _character = "";   // whose voice it is, if that is not the name of the figure
    string _skin = "";
    EventInstance _voice;
    int _voiceState;     // the hash of the state that is heard; 0 for none
    int _loopingState;   // the same, while its sound begins anew whenever it is over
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

    /// <summary>The character whose voice a figure has: "people/waiter_red" speaks like every "waiter".</summary>
    static string KindOf(string figure)
    {
        var name = figure[(figure.LastIndexOf('/') + 1)..];
        var bar = name.LastIndexOf('_');
        return bar > 0 ? name[..bar] : name;
    }

    public void CheckContent(Action<string> report)
    {
        if (Get<FigureRenderer>() is not { Data: { } figure })
            return;
        var character = _character == "" ? KindOf(figure.Name) : _character;
        var voices = SoundSystem.EventPaths
            .Where(static path => path.StartsWith(Voices))
            .Select(static path => path[Voices.Length..path.IndexOf('/', Voices.Length)])
            .ToHashSet();
        if (!voices.Contains(character))
            report($"character: there is no voice \"{character}\", but {string.Join(", ", voices.Order())}");
    }

    void EnterState(AnimatorStateInfo state, int turn)
    {
        var isSaid = turn > 0 && _isOnceAState && state.Hash == _voiceState;
        if (state.Hash != _loopingState && !isSaid)
            Speak(state.Tag, state.Hash);
    }

    void LeaveState(AnimatorStateInfo state)
    {
        if (_endsWithState && state.Hash == _voiceState)
            ShutUp();
    }

    /// <summary>Lets the figure say something. When there is no such sound, it goes on with what it says.</summary>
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
        _voiceState = 0;
        _loopingState = 0;
        _isOnceAState = false;
        _endsWithState = false;
        if (_voice.IsValid)
            _voice.Stop(mode);
        SoundEventTools.StopAndRelease(ref _voice, immediately: false);
    }

    protected override void OnDisable() => ShutUp();
}
