using System.Linq;
using System.Threading;
using Binding;
using Engine;
using Game.Progression;
using SVCore;

namespace Game.Ui;

/// <summary>Explains something in a bubble over all other windows. A new bubble takes the place of the old one.</summary>
public sealed class UIGenericInfoPopupContext : BaseUIContext
{
    const int UsualPopups = 3;
    const float HideSeconds = 0.5f;
    const float ScreenMargin = 16;   // units of the interface

    readonly ListProperty<PopupElement> _popups = new();
    readonly BoolProperty _isScreenBlocked = new();
    CancellationTokenSource? _touch;
    int _closings;

    public sealed class RewardElement : BaseListElementData
    {
        readonly BoolProperty _isEnabled = new();
        readonly SpriteProperty _icon = new();
        readonly StringProperty _amount = new("");

        public void Show(RewardAmount.ResolvedReward reward)
        {
            _icon.Value = reward.Reward?.Icon;
            _amount.Value = reward.AmountText;
            _isEnabled.Value = true;
        }

        public void Hide() => _isEnabled.Value = false;
    }

    /// <summary>A bubble. Its view says where its parts are as soon as it stands.</summary>
    public sealed class PopupElement : BaseListElementData
    {
        readonly BoolProperty _isEnabled = new(), _flipped = new();
        readonly FloatProperty _contentWidth = new(), _contentHeight = new();
        readonly TransformProperty _infoContentHolder = new(), _hintContentHolder = new(), _boxTransform = new();
        readonly TransformProperty _infoAnchorTransform = new(), _infoFlippedAnchorTransform = new();
        readonly TransformProperty _hintAnchorTransform = new(), _hintFlippedAnchorTransform = new();
        readonly EnumProperty<PopupStyle> _style = new();
        readonly StringProperty _title = new(""), _text = new("");
        readonly ListProperty<RewardElement> _rewards = new();
        Action? _onRelease;
        PopupOrientation _orientation;

        /// <summary>True while the bubble belongs to a request, until it is released.</summary>
        public bool IsCaptured { get; private set; }

        public bool IsEnabled => _isEnabled.Value;

        public PopupStyle Style => _style.Value;

        RectTransform? ContentHolder => Area(_style.Value switch
        {
            PopupStyle.Hint => _hintContentHolder,
            PopupStyle.Info => _infoContentHolder,
            _ => throw new ArgumentOutOfRangeException(nameof(_style), _style.Value, null),
        });

        /// <summary>Where the tip of the bubble is.</summary>
        RectTransform? Anchor => Area((_style.Value, _orientation) switch
        {
            (PopupStyle.Hint, PopupOrientation.Above) => _hintAnchorTransform,
            (PopupStyle.Hint, _) => _hintFlippedAnchorTransform,
            (_, PopupOrientation.Above) => _infoAnchorTransform,
            _ => _infoFlippedAnchorTransform,
        });

        static RectTransform? Area(TransformProperty place) => place.Value is RectTransform area && area.IsAlive() ? area : null;

        public void Capture(PopupStyle style, PopupOrientation orientation)
        {
            IsCaptured = true;
            _style.Value = style;
            _orientation = orientation;
        }

        public bool HasView => ContentHolder != null && Area(_boxTransform) != null && Anchor != null;

        public void Fill(in PopupRequest request, Action? onRelease)
        {
            _onRelease = onRelease;
            var rewards = request.Content == null ? request.Rewards : null;
            _title.Value = request.Content != null ? request.Text : "";
            _text.Value = request.Content == null && rewards == null ? request.Text : "";
            var size = request.Content?.Rect.Size ?? default;
            _contentWidth.Value = size.X;
            _contentHeight.Value = size.Y;
            if (request.Content is { } content)
            {
                content.SetParent(ContentHolder, keepWorldPlace: false);
                content.LocalPosition = default;
                content.SceneObject.SetActive(true);
            }
            ShowRewards(rewards ?? []);
        }

        void ShowRewards(IReadOnlyList<RewardAmount.ResolvedReward> rewards)
        {
            while (_rewards.Count < rewards.Count)
                _rewards.Add(new());
            for (var i = 0; i < _rewards.Count; i++)
            {
                if (i < rewards.Count)
                    _rewards[i].Show(rewards[i]);
                else
                    _rewards[i].Hide();
            }
        }

        public void Open() => _isEnabled.Value = true;

        /// <summary>Lets the tip point at a place, and keeps the box on the screen.</summary>
        public void Place(Vector3 point)
        {
            var (box, anchor) = ((RectTransform)_boxTransform.Value!, Anchor!);
            box.Parent!.MoveToFront();
            anchor.AnchoredPosition = anchor.AnchoredPosition with { X = 0 };
            box.Pivot = anchor.AnchorMax;
            LayoutRebuild.Now(box);
            var scale = box.Parent.WorldScale.X;
            var place = point - new Vector3(anchor.AnchoredPosition * scale, 0);
            var width = box.Rect.Width * scale;
            var middle = place.X + (0.5f - box.Pivot.X) * width;
            var margin = width / 2 + ScreenMargin * scale;
            var shift = 2 * margin < Screen.Width ? Math.Clamp(middle, margin, Screen.Width - margin) - middle : 0;
            box.Position = place + new Vector3(shift, 0, 0);
            anchor.AnchoredPosition -= new Vector2(shift / scale, 0);
            _flipped.Value = _orientation == PopupOrientation.Below;
        }

        public void Close() => _isEnabled.Value = false;

        public void Release()
        {
            _isEnabled.Value = false;
            IsCaptured = false;
            var release = _onRelease;
            _onRelease = null;
            release?.Invoke();
        }
    }

    public static void Show(PopupRequest request) =>
        CoreHub.ContextManager.Activate<UIGenericInfoPopupContext>(ContextActionFlags.Force)?.ShowPopupAsync(request).Forget();

    [GameHotkey(InputActionType.NavBack)]
    public void BackgroundClicked() => CloseAll();

    /// <summary>
    /// True while the window hears its keys. The Back key closes a bubble first, and only then the window to which it belongs.
    /// </summary>
    protected override bool IsHotkeysEnabled => base.IsHotkeysEnabled && _popups.Any(static popup => popup.IsEnabled);

    async Task ShowPopupAsync(PopupRequest request)
    {
        var token = GetOnDeactivateCancellationToken();
        CloseAll();
        var closings = _closings;
        var popup = _popups.FirstOrDefault(static one => !one.IsCaptured);
        if (popup == null)
        {
            popup = new();
            _popups.Add(popup);
        }
        popup.Capture(request.Style, request.Orientation);
        if (!popup.HasView)
            await Wait.Until(() => popup.HasView, token);
        popup.Fill(request, request.OnRelease ?? DestroyAfterwards(request.Content));
        if (closings != _closings)
        {
            popup.Release();   // closed before it could be seen
            return;
        }
        popup.Open();
        ApplyHotkeys();   // this window is the newest now
        ListenToTouches();
        popup.Place(ScreenPoints.ToInterface(request.ScreenPivot));
    }

    static Action? DestroyAfterwards(RectTransform? content) => content == null ? null : () =>
    {
        content.SceneObject.SetActive(false);
        content.SceneObject.Destroy();
    };

    void CloseAll()
    {
        _closings++;
        CloseAndReleaseAsync().Forget();
    }

    async Task CloseAndReleaseAsync()
    {
        var closing = _popups.Where(static popup => popup.IsEnabled).ToArray();
        foreach (var popup in closing)
            popup.Close();
        ListenToTouches();
        if (closing.Length == 0)
            return;
        await Wait.RealSeconds(HideSeconds, GetOnDeactivateCancellationToken());
        foreach (var popup in closing)
            popup.Release();
    }

    /// <summary>Lets any touch close hints, and a tap beside them close boxes.</summary>
    void ListenToTouches()
    {
        _isScreenBlocked.Value = _popups.Any(static popup => popup is { IsEnabled: true, Style: PopupStyle.Info });
        var listens = !_isScreenBlocked.Value && _popups.Any(static popup => popup.IsEnabled);
        if (listens == (_touch != null))
            return;
        _touch?.Cancel();
        _touch = listens ? CancellationTokenSource.CreateLinkedTokenSource(GetOnDeactivateCancellationToken()) : null;
        if (_touch is { } touch)
            CloseWithNextTouch(touch.Token).Forget();
    }

    async Task CloseWithNextTouch(CancellationToken token)
    {
        await CoreHub.Input.WaitForNextTouchAsync(token);
        CloseAll();
    }

    protected override void OnPreload()
    {
        base.OnPreload();
        while (_popups.Count < UsualPopups)
            _popups.Add(new());
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        CoreHub.States.StateChanged += CloseWithState;
    }

    void CloseWithState(BaseState state) => CloseAll();

    /// <summary>Releases also the bubbles that were still closing, for nobody waits for them any more.</summary>
    protected override void OnDeactivate()
    {
        CoreHub.States.StateChanged -= CloseWithState;
        base.OnDeactivate();
        _touch = null;
        _isScreenBlocked.Value = false;
        foreach (var popup in _popups)
            if (popup.IsCaptured)
                popup.Release();
    }
}
