using System.Linq;
using Binding;
using Engine;
using Varnholt.Tools;

namespace DevTools.Gallery;

/// <summary>Gallery: a touch plays a sound of the game, and a second one ends it. Sliders change the mix.</summary>
public sealed class SoundsPage : BaseBindingBehaviourTarget
{
    const string Prefix = "event:/";

    readonly ListProperty<Choice> _kinds = new();
    readonly ListProperty<Choice> _sounds = new();
    readonly FloatProperty _music = new();
    readonly FloatProperty _effects = new();
    readonly Dictionary<string, EventInstance> _playing = [];

    protected override void OnWake()
    {
        _kinds.OnClick += kind => ShowKind((Choice)kind!);
        _sounds.OnClick += sound => Switch(((Choice)sound!).Id);
        Follow(_music, "bus:/Music");
        Follow(_effects, "bus:/Sound");
    }

    static void Follow(FloatProperty volume, string bus)
    {
        volume.Value = SoundSystem.GetBus(bus).Volume;
        volume.Subscribe(value => SoundSystem.GetBus(bus).Volume = value);
    }

    protected override void OnStart()
    {
        var kinds = SoundSystem.EventPaths.Select(KindOf).Distinct().Where(static kind => kind != "Void").ToArray();
        _kinds.Fill(kinds.Length, i => new Choice(kinds[i]));
        ShowKind(_kinds[0]);
    }

    /// <summary>"event:/Restaurant/Payment" is of the kind "Restaurant".</summary>
    static string KindOf(string path) => path[Prefix.Length..].Split('/')[0];

    void ShowKind(Choice kind)
    {
        foreach (var other in _kinds)
            other.IsChosen = other == kind;
        var paths = SoundSystem.EventPaths.Where(path => KindOf(path) == kind.Id).ToArray();
        var start = Prefix.Length + kind.Id.Length + 1;
        _sounds.Fill(paths.Length, i => new Choice(paths[i][start..].Replace('/', ' ').SplitCamelCase(), paths[i]));
    }

    void Switch(string path)
    {
        if (_playing.Remove(path, out var old) && IsHeard(old))
        {
            End(old);
            return;
        }
        var sound = SoundSystem.CreateInstance(path);
        _playing[path] = sound;
        sound.Start();
        sound.Release();
    }

    static bool IsHeard(EventInstance sound) => sound.IsValid && sound.PlaybackState != PlaybackState.Stopped;

    /// <summary>Ends a sound with its own last part when it has one, else fades it out.</summary>
    static void End(EventInstance sound)
    {
        if (sound.SetParameter("Stop", 1) != SoundResult.Ok)
            sound.Stop(StopMode.AllowFadeout);
    }

    protected override void OnUpdate()
    {
        foreach (var sound in _sounds)
            sound.IsChosen = _playing.TryGetValue(sound.Id, out var playing) && IsHeard(playing);
    }

    protected override void OnDestroy()
    {
        foreach (var sound in _playing.Values)
            End(sound);
    }
}
