using System.Linq;
using Engine;
using Game.Background;
using Game.Equipment;
using Game.Level;
using Game.World;
using Varnholt.Tools.FloatingHints;

namespace Game.Clients;

/// <summary>
/// Shows what a guest wants now, and how patient he still is, in a bubble whose tail ends at this object.
/// </summary>
public sealed class WishBubbleView : Behaviour, ILitBubble, IHintSource
{
    const int PoolCount = 16;

    /// <summary>
    /// Units of the interface that a large bubble needs between its tail and the upper edge of the screen, where the goal of the level
    /// stands.
    /// </summary>
    const float RoomForLarge = 250;

    /// <summary>The bubble views of all guests in the room.</summary>
    internal static readonly List<WishBubbleView> All = [];

    /// <summary>The large bubble of each design.</summary>
    public WishBubble[] BubbleTemplates = [];

    /// <summary>The small bubble of each design, for guests who are not the first in a line.</summary>
    public WishBubble[] MiniBubbleTemplates = [];

    public Sprite? TableIcon, PaymentIcon, ToiletIcon, HeaterIcon;

    /// <inheritdoc cref="PatienceLook.DefaultTiers"/>
    public Color[] ColorTiers = PatienceLook.DefaultTiers;

    readonly ReactiveValue<Transform?> _candyParticleTarget = new(), _bubbleTransform = new();
    HangingBubble<WishBubble> _bubble = null!;
    IClient? _client;
    WishStep? _shownWish;
    float _shownSuccessRate;
    bool _usesMiniBubble, _isShownElsewhere, _isPatienceShown, _isWhitelisted, _isHighlighted;

    /// <summary>
    /// True when the bubble is small only because it began to hang where a large one has no room, such as on the way to the desk.
    /// </summary>
    bool _isCramped;

    IDisposable? _light;
    Vector3 _place;

    static WishBubbleView() => GameLoop.OnReset(All.Clear);

    /// <summary>True while the bubble hangs there. On its way out it no longer counts.</summary>
    public bool IsShown => _bubble is { Shown: not null, IsLeaving: false };

    /// <summary>True while the guest neither walks nor is moved.</summary>
    internal bool IsStill { get; private set; }

    public event Action? OnClick;

    /// <summary>The point to which sweets for the guest fly.</summary>
    public IReadOnlyReactiveValue<Transform?> CandyParticleTarget => _candyParticleTarget;

    /// <summary>The middle of the bubble, or the place where it would hang.</summary>
    public IReadOnlyReactiveValue<Transform?> BubbleTransform => _bubbleTransform;

    Transform ILitBubble.BubblePoint => _bubbleTransform.Value ?? Transform;

    public void Bind(IClient client) => _client = client;

    public void PlayTimeoutAnimation() => _bubble.Shown?.SetTimeout(true);

    public void PlayClickAnimation() => _bubble.Shown?.PlayClickAnimation();

    /// <summary>Lets taps on the bubble through while a lesson refuses others. Ends with the bubble.</summary>
    public void SetWhitelisted(bool isAllowed)
    {
        _isWhitelisted = isAllowed;
        if (_bubble.Shown is { } bubble)
            Whitelist(bubble, isAllowed);
    }

    /// <summary>Lifts the bubble over the darkness of a lesson. Ends with the bubble: the next one has to be asked for again.</summary>
    public void SetHighlight(bool isLit)
    {
        _isHighlighted = isLit;
        Light(isLit ? _bubble.Shown : null);
    }

    void IHintSource.PrepareHints()
    {
        foreach (var template in (WishBubble[])[.. BubbleTemplates, .. MiniBubbleTemplates])
            PlacementHints.Of(template, PoolCount);
        SpriteLibrary.Ask(new[] { TableIcon, PaymentIcon, ToiletIcon, HeaterIcon }.OfType<Sprite>());
    }

    void Light(WishBubble? bubble)
    {
        _light?.Dispose();
        _light = bubble == null ? null : Highlighter.Hold(bubble.SceneObject);
    }

    /// <inheritdoc cref="ClientView.AllowSelfBubbles"/>
    public void AllowSelfBubbles(bool isAllowed) => _isShownElsewhere = !isAllowed;

    /// <inheritdoc cref="ClientView.SetQueueIndex"/>
    public void SetQueueIndex(int index)
    {
        var usesMiniBubble = index != 0;
        if (_usesMiniBubble == usesMiniBubble)
            return;
        _usesMiniBubble = usesMiniBubble;
        MakeRoom();
    }

    protected override void OnWake()
    {
        _bubble = new(Transform);
        _bubble.Gone += OnGone;
        PointToSelf();
    }

    void PointToSelf() => _candyParticleTarget.Value = _bubbleTransform.Value = Transform;

    protected override void OnEnable() => All.Add(this);

    protected override void OnDisable() => All.Remove(this);

    protected override void OnUpdate()
    {
        var place = Transform.Position;
        IsStill = _place == place;
        _place = place;
        if (_client?.CurrentWish is not { } wish)
            return;
        if (!CanShow(wish))
        {
            Hide();
            return;
        }
        if (_isCramped && IsStill && HasRoomForLarge())
            MakeRoom();
        if (!_bubble.IsLeaving)
            Show(wish);
    }

    bool CanShow(WishStep wish) => !_isShownElsewhere
        && wish is { State: WishStep.WishState.Process, OwnsTimer: true, PatienceTimer: null or { IsPaused: false } };

    void Show(WishStep wish)
    {
        if (wish != _shownWish || wish.SuccessRate != _shownSuccessRate)
        {
            _shownWish = wish;
            _shownSuccessRate = wish.SuccessRate;
            ShowIcons(wish);
        }
        if (wish.PatienceTimer != null && _bubble.Shown is { } bubble)
            ShowPatience(bubble, PatienceLook.Of(wish.PatienceTimer, ColorTiers));
    }

    void ShowIcons(WishStep wish)
    {
        if (wish is OrderWishStep order)
            ShowItems(order).Forget();
        else if (IconOf(wish) is { } icon)
            GetBubble()?.SetSprites(icon, null);
        else
            Hide();
    }

    Sprite? IconOf(WishStep wish) => wish switch
    {
        HeaterWarmUpWishStep => HeaterIcon,
        TableRequestWishStep => TableIcon,
        ReceptionPayWish => PaymentIcon,
        ToiletUseWishStep => ToiletIcon,
        _ => null,
    };

    async Task ShowItems(OrderWishStep order)
    {
        var served = order.SuccessRate;
        var (first, second) = await WishIcons.Load(order);
        // He may want something else by now.
        if (this.IsAlive() && _shownWish == order && order.SuccessRate == served && CanShow(order) && !_bubble.IsLeaving)
            GetBubble(showsTwo: second != null)?.SetSprites(first, second);
    }

    WishBubble? GetBubble(bool showsTwo = false)
    {
        if (_bubble.Shown is { } shown)
            return shown;
        var isCramped = !_usesMiniBubble && !showsTwo && !HasRoomForLarge();
        var isMini = _usesMiniBubble || isCramped;
        if (_bubble.Show(PickDesign(isMini ? MiniBubbleTemplates : BubbleTemplates), PoolCount) is not { } bubble)
            return null;
        _isCramped = isCramped;
        _isPatienceShown = false;
        bubble.SetTimeout(false).SetVip(false);
        bubble.OnClick += () => OnClick?.Invoke();
        bubble.Guest = _client;
        bubble.IsSurprise = _shownWish is OrderWishStep;   // who comes to the desk can be seen coming
        if (_isWhitelisted)
            Whitelist(bubble, true);
        if (_isHighlighted)
            Light(bubble);
        _bubbleTransform.Value = bubble.GetCenterTransform() ?? Transform;
        _candyParticleTarget.Value = bubble.GetPinkCenterTransform() ?? Transform;
        return bubble;
    }

    /// <summary>The design that the server has chosen for this player.</summary>
    static WishBubble PickDesign(WishBubble[] templates)
    {
        var variant = Math.Max(0, AppServicesHost.RemoteValues.WishBubblesVariant.Value);
        return templates[variant % templates.Length];
    }

    bool HasRoomForLarge()
    {
        if (PlacementHints.Manager is not { UICamera: { } camera, Canvas: { } canvas } hints)
            return true;
        var room = camera.ViewportToWorld(Vector3.One).Y - hints.WorldToScreen(Transform.Position).Y;
        return room >= RoomForLarge * canvas.Transform.WorldScale.Y;
    }

    void ShowPatience(WishBubble bubble, in PatienceLook look)
    {
        var instant = !_isPatienceShown;
        _isPatienceShown = true;
        bubble.SetStage(look.Stage, look.NextStage, instant)
            .SetOngoings(look.IsPinkOngoing, look.IsBlueOngoing, instant)
            .SetBaseColor(look.Base)
            .SetFillColor(look.Fill)
            .SetPhase(look.Phase);
    }

    void Hide()
    {
        ForgetWish();
        _bubble.Hide();
    }

    /// <summary>Removes the bubble at once for one of another size, so that no tap is lost between them.</summary>
    void MakeRoom()
    {
        ForgetWish();
        _bubble.Remove();
    }

    void ForgetWish()
    {
        _shownWish = null;   // also when its pictures are still on their way
        _isCramped = false;
        PointToSelf();
    }

    void OnGone(WishBubble bubble)
    {
        if (_isWhitelisted)
            Whitelist(bubble, false);
        Light(null);
        _isWhitelisted = false;
        _isHighlighted = false;
        _shownWish = null;
    }

    static void Whitelist(WishBubble bubble, bool isAllowed)
    {
        if (isAllowed)
            InputLockFilter.Allow(bubble.SceneObject);
        else
            InputLockFilter.Disallow(bubble.SceneObject);
    }

    protected override void OnDestroy()
    {
        _bubble?.Remove();
        Light(null);
    }
}
