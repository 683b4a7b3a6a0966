using System.Collections;
using System.Globalization;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// The screen that the player sees while the game is loaded, with a picture that moves with the progress, and tips. When everything is done
/// it closes, but not before the next state is ready.
/// </summary>
/// <remarks>The animator beside it needs a state "Begin", whose length is the whole progress, and a state "End".</remarks>
[Requires(typeof(Animator))]
public sealed class LoadingScreen : Behaviour
{
    const int Megabyte = 1_000_000, Kilobyte = 1_000;
    const float CloseMix = 0.2f;   // seconds

    /// <summary>Roughly the number of seconds by which the picture lags behind the progress.</summary>
    public float SmoothTime = 0.3f;

    /// <summary>The speed of the closing animation.</summary>
    public float AnimatorSpeed = 0.5f;

    /// <summary>Seconds for which a tip is shown, fades in or out, and until the next one comes.</summary>
    public float HintDuration = 6, FadeDuration = 0.5f, InterHintDuration = 1;

    public List<LocalizedString> TextHints = [];

    /// <summary>The text with the amount that was downloaded, and the whole amount.</summary>
    public LocalizedString DownloadLocalization;

    public Text? Version, Description, DownloadStatus;

    /// <summary>The picture that fills the screen. Its memory is freed when the screen has closed.</summary>
    public Image? Picture;

    static readonly int _beginState = Animator.Hash("Begin");
    static readonly int _endState = Animator.Hash("End");

    Animator _animator = null!;
    float _phase, _visualPhase, _visualPhaseVelocity;
    int _shownPercent = -1;
    bool _showing, _hasActiveDownload;
    Routine? _hintsRoutine;
    IEnumerator<LocalizedString>? _hints;

    /// <summary>True while the screen is open, or closes just now.</summary>
    public bool IsActive => SceneObject.ActiveSelf;

    /// <param name="initialPhase">The progress at the beginning, from 0 to 1.</param>
    public LoadingScreen Activate(float initialPhase)
    {
        _showing = true;
        _phase = initialPhase;
        SceneObject.SetActive(true);
        _animator.Speed = 0;
        Pose(initialPhase);
        _hintsRoutine?.Stop();
        _hintsRoutine = Run(ShowHints());
        return this;
    }

    /// <summary>Lets the screen close.</summary>
    public void Deactivate(float initialPhase)
    {
        if (!IsActive)
            return;
        _hintsRoutine?.Stop();
        _showing = false;
        _phase = initialPhase;
    }

    /// <param name="skipAnimation">Lets the picture jump to the new progress instead of moving.</param>
    public void SetPhase(float phase, bool skipAnimation)
    {
        _phase = phase;
        if (!skipAnimation)
            return;
        _visualPhase = phase;
        ShowPhase();
    }

    /// <summary>
    /// A random tip, but never the same twice in a row; empty when there are none. Other places where the player has to wait show these
    /// tips too.
    /// </summary>
    public LocalizedString NextHint()
    {
        if (TextHints.Count == 0)
            return default;
        _hints ??= RandomTools.MakeInfiniteSequenceWithNoConsecutiveDuplicates(TextHints);
        _hints.MoveNext();
        return _hints.Current;
    }

    /// <summary>Shows the amounts instead of the percentage while there is anything to download.</summary>
    public void SetDownloadState(long bytesToDownload, long bytesDownloaded)
    {
        _hasActiveDownload = bytesToDownload > 0;
        if (!_hasActiveDownload)
            return;
        var isMb = bytesToDownload > Megabyte;
        var done = ApplyBytesFormatting(bytesDownloaded, isMb);
        SetStatus(DownloadLocalization.Get(done, ApplyBytesFormatting(bytesToDownload, isMb)));
    }

    /// <summary>Says what the start waits for, in the place of the tips; without a text the tips come back.</summary>
    public void ShowNote(string? note)
    {
        if (Description == null || !_showing)
            return;
        _hintsRoutine?.Stop();
        _hintsRoutine = note == null ? Run(ShowHints()) : null;
        Description.Content = note ?? "";
        Description.Color = Description.Color.WithAlpha(1);
    }

    public LoadingScreen SetVersion(string versionText)
    {
        Version?.Content = versionText;
        return this;
    }

    /// <summary>The progress in percent, but at least 1 and at most 99: something is being done, and it is not over.</summary>
    public static int CalculatePercent(float phase) => Math.Clamp((int)MathF.Round(phase * 100), 1, 99);

    public static string ApplyBytesFormatting(long bytes, bool isMb) =>
        isMb ? (bytes / (double)Megabyte).ToString("F1", CultureInfo.InvariantCulture) + "Mb" : $"{bytes / Kilobyte}kb";

    protected override void OnWake()
    {
        _animator = Get<Animator>()!;
        if (!_showing)   // the screen may wake only when it is to be shown
            SceneObject.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (_showing)
            Follow();
        else if (CoreHub.Core is not { States: { IsBusy: true } })
            Close();
    }

    void Follow()
    {
        if (_visualPhase > _phase)
        {
            _visualPhase = _phase;
            _visualPhaseVelocity = 0;
        }
        else
            _visualPhase = Smoothing.Follow(_visualPhase, _phase, ref _visualPhaseVelocity, SmoothTime, Time.UnscaledDelta);
        ShowPhase();
    }

    void ShowPhase()
    {
        var percent = CalculatePercent(_visualPhase);
        if (_hasActiveDownload)
            _shownPercent = -1;
        else if (percent != _shownPercent)
        {
            _shownPercent = percent;
            SetStatus($"{percent}%");
        }
        Pose(_visualPhase);
    }

    void Close()
    {
        if (_animator.Speed == 0)
        {
            _animator.Speed = AnimatorSpeed;
            _animator.CrossFade(_endState, CloseMix);
            _animator.Step(0);
            _shownPercent = -1;
            SetStatus("100%");
        }
        if (_animator.IsPlaying())
            return;
        SceneObject.SetActive(false);
        Picture?.Sprite?.LetGo();
    }

    void Pose(float phase)
    {
        _animator.Play(_beginState, 0, phase);
        _animator.Step(0);
    }

    void SetStatus(string text) => DownloadStatus?.Content = text;

    IEnumerator ShowHints()
    {
        while (Description != null && NextHint() is { IsEmpty: false } hint)
        {
            Description.Content = hint.Get();
            yield return Fade(Description, 0, 1);
            yield return Pause.Seconds(HintDuration);
            yield return Fade(Description, 1, 0);
            yield return Pause.Seconds(InterHintDuration);
        }
    }

    IEnumerator Fade(Text label, float from, float to)
    {
        for (var elapsed = 0f; elapsed < FadeDuration; elapsed += Time.Delta)
        {
            label.Color = label.Color.WithAlpha(from + (to - from) * elapsed / FadeDuration);
            yield return null;
        }
        label.Color = label.Color.WithAlpha(to);
    }
}
