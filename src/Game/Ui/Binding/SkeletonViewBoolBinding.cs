using Binding;
using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>Lets the figure on its object repeat one of two animations, each with a sound that begins anew with every turn.</summary>
public class SkeletonViewBoolBinding : BoolBinding
{
    public string PositiveAnimation = "";
    public EventReference PositiveSound;
    public string NegativeAnimation = "";
    public EventReference NegativeSound;

    readonly SoundInstanceGroup _sounds = new();
    IFigureOwner? _figure;
    FigureTracks? _tracks;

    protected SoundInstance? PositiveInstance { get; private set; }

    protected SoundInstance? NegativeInstance { get; private set; }

    protected override void OnWake()
    {
        _figure = Get<IFigureOwner>();
        PositiveInstance = _sounds.CreateInstance(PositiveSound);
        NegativeInstance = _sounds.CreateInstance(NegativeSound);
        base.OnWake();
    }

    protected override void OnDestroy()
    {
        _sounds.Dispose();
        base.OnDestroy();
    }

    protected override void OnEnable()
    {
        _tracks = _figure?.Tracks;
        if (_tracks == null)
            return;
        _tracks.Started += StartSound;
        _tracks.Completed += StartSound;
        _tracks.Ended += StopSound;
    }

    protected override void OnDisable()
    {
        if (_tracks == null)
            return;
        _tracks.Started -= StartSound;
        _tracks.Completed -= StartSound;
        _tracks.Ended -= StopSound;
        PositiveInstance?.Stop(StopMode.AllowFadeout);
        NegativeInstance?.Stop(StopMode.AllowFadeout);
    }

    protected override void OnValueUpdated(bool instant) => _figure?.Loop(BoolValue ? PositiveAnimation : NegativeAnimation);

    void StartSound(FigureEntry entry)
    {
        if (entry.Name == PositiveAnimation)
            PositiveInstance?.Start();
        if (entry.Name == NegativeAnimation)
            NegativeInstance?.Start();
    }

    void StopSound(FigureEntry entry)
    {
        if (entry.Name == PositiveAnimation)
            PositiveInstance?.Stop(StopMode.AllowFadeout);
        if (entry.Name == NegativeAnimation)
            NegativeInstance?.Stop(StopMode.AllowFadeout);
    }

    public override void CheckContent(Action<string> report)
    {
        base.CheckContent(report);
        Get<IFigureOwner>().Check(PositiveAnimation, report);
        Get<IFigureOwner>().Check(NegativeAnimation, report);
    }
}
