using Engine;
using Game.Level;
using SVCore;
using Varnholt.Tools;

namespace Game.Progression;

/// <summary>The chest of the reward window. It falls in, sleeps and stirs now and then until it is opened.</summary>
public sealed class ChestUIAnimator : Behaviour
{
    [InjectMark] readonly GameEvents _events = null!;

    const int Reminders = 3, IdlesBetweenReminders = 3;
    const float ShadowSeconds = 0.35f, SmallShadow = 0.2f;
    const float ShadowFadeDelay = 0.2f, ShadowFadeSeconds = 0.3f, ShadowShrinkSeconds = 0.5f;

    public CanvasGroup? Shadow;
    public FigureGraphic Skeleton = null!;

    /// <summary>Seconds until the chest touches the ground.</summary>
    public float AppearEventDelay;
    public string AppearAnimation = "", IdleAnimation = "", RemindAnimation = "", OpenAnimation = "", OpenIdleAnimation = "";
    public RewardSkin[] Skins = [];

    RewardSkin? _activeSkin;

    /// <summary>How the chest looks and sounds for one source.</summary>
    [Authored]
    public sealed class RewardSkin
    {
        [Authored] RewardSource _type;
        [Authored] string _skin = "";
        [Authored] float _hideShadowOnOpenDelay = -1;
        [Authored] RectTransform _rewardsEmitter = null!;
        [Authored] bool _canPreviewRewards;
        [Authored] EventReference _appearSound, _remindSound, _openSound;

        public RewardSource Type => _type;
        public string Skin => _skin;

        /// <summary>Seconds until the shadow goes when the chest opens; below 0 it stays.</summary>
        public float HideShadowOnOpenDelay => _hideShadowOnOpenDelay;

        /// <summary>Where rewards come out of the chest.</summary>
        public RectTransform RewardsEmitter => _rewardsEmitter;

        /// <summary>True when all rewards are seen in the chest before the first one flies.</summary>
        public bool CanPreviewRewards => _canPreviewRewards;

        public EventReference AppearSound => _appearSound;
        public EventReference RemindSound => _remindSound;
        public EventReference OpenSound => _openSound;
    }

    public bool CanPreviewRewards => _activeSkin?.CanPreviewRewards ?? false;

    public RectTransform? GetRewardEmitter() => _activeSkin?.RewardsEmitter;

    /// <summary>Chooses the chest for a source. Sources without a chest of their own have the usual one.</summary>
    public void SetType(RewardSource source)
    {
        var skin = Array.Find(Skins, skin => skin.Type == source);
        if (skin == null)
        {
            Prod.LogError($"There is no chest for rewards of the source {source}; they come in the usual one.", this);
            skin = Array.Find(Skins, static skin => skin.Type == RewardSource.Regular);
        }
        _activeSkin = skin ?? _activeSkin;
        if (_activeSkin != null)
            Skeleton.InitialSkin = _activeSkin.Skin;
    }

    public void SetVisible(bool visible)
    {
        Skeleton.SceneObject.SetActive(visible);
        if (Shadow == null)
            return;
        StopShadow(Shadow);
        if (!visible)
            Shadow.Alpha = 0;
    }

    public void Appear()
    {
        Play(_activeSkin?.AppearSound);
        AnnounceLanding().Forget();
        if (Skeleton.Tracks is { } tracks)
        {
            tracks.Set(0, AppearAnimation, loop: false).Mix = 0;
            for (var i = 0; i < Reminders; i++)
            {
                for (var j = 0; j < IdlesBetweenReminders; j++)
                    tracks.Queue(0, IdleAnimation, loop: false);
                tracks.Queue(0, RemindAnimation, loop: false).Started += _ => Play(_activeSkin?.RemindSound);
            }
            tracks.Queue(0, IdleAnimation, loop: true);
        }
        if (Shadow == null)
            return;
        StopShadow(Shadow);
        Shadow.Alpha = 0;
        Shadow.Transform.LocalScale = new(SmallShadow);
        Fade(Shadow, 1, ShadowSeconds);
        Shadow.Transform.ScaleTo(1, ShadowSeconds).SetEase(Ease.OutBack).SetUnscaled();
    }

    public void Open()
    {
        _events.OnChestOpen.Invoke();
        Play(_activeSkin?.OpenSound);
        if (Skeleton.Tracks is { } tracks)
        {
            tracks.Set(0, OpenAnimation, loop: false);
            if (OpenIdleAnimation != "")
                tracks.Queue(0, OpenIdleAnimation, loop: true);
        }
        var delay = _activeSkin?.HideShadowOnOpenDelay ?? -1;
        if (Shadow == null || delay < 0)
            return;
        StopShadow(Shadow);
        Fade(Shadow, 0, ShadowFadeSeconds).SetDelay(delay + ShadowFadeDelay);
        Shadow.Transform.ScaleTo(SmallShadow, ShadowShrinkSeconds).SetDelay(delay).SetEase(Ease.InBack).SetUnscaled();
    }

    async Task AnnounceLanding()
    {
        await Wait.UnscaledSeconds(AppearEventDelay);
        _events.OnChestLanded.Invoke();
    }

    static Tween Fade(CanvasGroup shadow, float alpha, float seconds) =>
        Tween.Float(() => shadow.Alpha, value => shadow.Alpha = value, alpha, seconds).SetTarget(shadow).SetUnscaled();

    static void StopShadow(CanvasGroup shadow)
    {
        Tween.Kill(shadow);
        Tween.Kill(shadow.Transform);
    }

    static void Play(EventReference? sound)
    {
        if (sound is { } reference)
            CoreHub.SoundController.Play2DSound(reference);
    }
}
