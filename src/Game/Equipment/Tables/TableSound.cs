using Engine;
using SVCore;

namespace Game.Equipment;

/// <summary>What is heard while the table beside it is cleaned. The sound ends by itself when it is told so.</summary>
public sealed class TableSound : Behaviour
{
    public EventReference Cleaning;

    readonly SoundInstanceGroup _sounds = new();
    SoundInstance? _cleaning;
    SoundParameterHandle _stop;
    IDisposable? _subscription;

    protected override void OnWake()
    {
        if (!Cleaning.IsSet || Get<TableView>() is not { } table || _sounds.CreateInstance(Cleaning) is not { } sound)
        {
            Enabled = false;
            return;
        }
        (_cleaning, _stop) = (sound, sound.AddParameter("Stop"));
        _subscription = table.IsCleaning.Subscribe(Play);
    }

    void Play(bool isCleaning)
    {
        _stop.SetValue(isCleaning ? 0 : 1);
        if (isCleaning)
            _cleaning!.Start();
    }

    protected override void OnDisable()
    {
        if (_cleaning == null)
            return;
        _stop.SetValue(0);
        _cleaning.Stop(StopMode.Immediate);
    }

    protected override void OnDestroy()
    {
        _subscription?.Dispose();
        _sounds.Dispose();
    }
}
