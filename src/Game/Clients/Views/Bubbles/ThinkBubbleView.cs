using Engine;
using SVCore;

namespace Game.Clients;

/// <summary>Shows what a visitor thinks of in a bubble, whose tail ends at this object.</summary>
public sealed class ThinkBubbleView : Behaviour
{
    const int PoolCount = 3;
    const float RewardEffectHeight = 0.4f, RewardEffectSeconds = 2;

    static readonly Vector3 _outOfSight = new(-999, -999, 0);

    public ThinkBubble? BubbleTemplate;
    public ThinkIcons[] Thoughts = [];

    /// <summary>The effect that is seen where a thought has earned the player something.</summary>
    public Transform? RewardEffect;

    HangingBubble<ThinkBubble> _bubble = null!;
    IClient? _client;
    ClientThought _shownThought;
    int _iconCounter;

    public event Action? OnClick;

    public void Bind(IClient client) => _client = client;

    public void Hide() => _bubble.Hide();

    /// <summary>Takes the bubble from sight at once. It is free for another one as soon as the visitor thinks of nothing.</summary>
    public void ForceHide()
    {
        if (_bubble.Shown is not { } bubble)
            return;
        bubble.UnlockTransform();
        bubble.Transform.Position = _outOfSight;
    }

    public void PlayClickAnimation() => _bubble.Shown?.PlayClickAnimation();

    public void PlayRewardEffect()
    {
        if (RewardEffect == null)
            return;
        var place = Transform.Position + new Vector3(0, RewardEffectHeight, 0);
        RewardEffect.SceneObject.Copy(place, Quaternion.Identity).DestroyAfter(RewardEffectSeconds);
    }

    protected override void OnWake()
    {
        _bubble = new(Transform);
        _bubble.Gone += _ => _shownThought = ClientThought.None;
    }

    protected override void OnUpdate()
    {
        if (_client is not { CurrentThought: var thought })
            return;
        if (thought == ClientThought.None)
            Hide();
        else if (thought != _shownThought && !_bubble.IsLeaving)
            Show(thought);
    }

    void Show(ClientThought thought)
    {
        _shownThought = thought;
        if (Array.Find(Thoughts, icons => icons.Thought == thought) is not { } known || BubbleTemplate == null)
        {
            Hide();
            return;
        }
        if (_bubble.Shown == null && _bubble.Show(BubbleTemplate, PoolCount) is { } bubble)
            bubble.OnClick += ProcessClick;
        _bubble.Shown?.SetIcon(known.Icons.Length == 0 ? null : known.Icons[_iconCounter % known.Icons.Length]);
        _iconCounter++;
    }

    void ProcessClick()
    {
        if (!_bubble.IsLeaving)
            OnClick?.Invoke();
    }

    protected override void OnDestroy() => _bubble?.Remove();
}

/// <summary>The pictures that can stand for a thought, shown in turn.</summary>
[Authored]
public sealed class ThinkIcons
{
    public ClientThought Thought;
    public Sprite[] Icons = [];
}
