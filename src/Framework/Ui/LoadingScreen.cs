using System.Collections;
using System.Globalization;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// What the player sees while the game is loaded: a picture that moves with the progress, and tips. It closes by itself
/// when it is told that all is done, but not before the next state stands.
/// </summary>
/// <remarks>The animator beside it needs the states "Begin", whose length is the whole progress, and "End".</remarks>
[Requires(typeof(Animator))]
public sealed class LoadingScreen : Behaviour
{
    const int Megabyte = 1_000_000, Kilobyte = 1_000;
    const float CloseMix = 0.2f;   // seconds

    /// <summary>About the seconds by which the picture lags behind the progress.</summary>
    public float SmoothTime = 0.3f;

    /// <summary>How fast it closes.</summary>
    public float AnimatorSpeed = 0.5f;

    /// <summary>Seconds for which a tip can be read, comes or goes, and is missed.</summary>
    public float HintDuration = 6, FadeDuration = 0.5f, InterHintDuration = 1;

    public List<LocalizedString> TextHints = [];

    /// <summary>Says how much of how much has been downloaded.</summary>
    public LocalizedString DownloadLocalization;

    public Text? Version, Description, DownloadStatus;

    /// <summary>It fills the screen, and is seen once.</summary>
    public Image? Picture;

    static readonly int _beginState = Animator.Hash("Begin");
    static readonly int _endState = Animator.Hash("End");

    Animator _animator = null!;
    float _phase, _visualPhase, _visualPhaseVelocity;
    int _shownPercent = -1;
    bool _showing, _hasActiveDownload;
    Routine? _hintsRoutine;
    IEnumerator<LocalizedString>? _hints;

    /// <summary>It is in view, or on its way out.</summary>
    public bool IsActive => SceneObject.ActiveSelf;

    /// <param name="initialPhase">How much is done already, 0 to 1.</param>
    public LoadingScreen Activate(float initialPhase)
    {
        (_showing, _phase) = (true, initialPhase);
        SceneObject.SetActive(true);
        _animator.Speed = 0;
        Pose(initialPhase);
        _hintsRoutine?.Stop();
        _hintsRoutine = Run(ShowHints());
        return this;
    }

    /// <summary>Lets the screen close, from that much on.</summary>
    public void Deactivate(float initialPhase)
    {
        if (!IsActive)
            return;
        _hintsRoutine?.Stop();
        (_showing, _phase) = (false, initialPhase);
    }

    /// <param name="skipAnimation">Jumps there instead of moving.</param>
    public void SetPhase(float phase, bool skipAnimation)
    {
        _phase = phase;
        if (!skipAnimation)
            return;
        _visualPhase = phase;
        ShowPhase();
    }

    /// <summary>Any of the tips but the last one; empty when there are none. The game starts too fast for them, so they are told wherever else somebody waits.</summary>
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
        SetStatus(DownloadLocalization.Get(ApplyBytesFormatting(bytesDownloaded, isMb), ApplyBytesFormatting(bytesToDownload, isMb)));
    }

    public LoadingScreen SetVersion(string versionText)
    {
        Version?.Content = versionText;
        return this;
    }

    /// <summary>Never 0 and never 100: something is being done, and it is not over.</summary>
    public static int CalculatePercent(float phase) => Math.Clamp((int)MathF.Round(phase * 100), 1, 99);

    public static string ApplyBytesFormatting(long bytes, bool isMb) =>
        isMb ? (bytes / (double)Megabyte).ToString("F1", CultureInfo.InvariantCulture) + "Mb" : $"{bytes / Kilobyte}kb";

    protected override void OnWake()
    {
        _animator = Get<Animator>()!;
        // Unless it wakes only now, because it is to be shown.
        if (!_showing)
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
            (_visualPhase, _visualPhaseVelocity) = (_phase, 0);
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

    void SetStatus(string text)
    {
        DownloadStatus?.Content = text;
    }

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
