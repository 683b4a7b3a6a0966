using System.Reactive.Disposables;
using Binding;
using Engine;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Events;

/// <summary>A bubble that tells how many sweets are left.</summary>
public sealed class CandyBubble : UIFloatingHint
{
    public readonly IntProperty Amount = new();
}

/// <summary>Lets a bubble hang over one of the staff as long as there are sweets to hand out in a level.</summary>
public sealed class CandyBubbleView : Behaviour, ILitBubble
{
    /// <summary>Seconds in which the bubble pops up.</summary>
    public float FadeDuration = 0.3f;

    /// <summary>What the bubble follows.</summary>
    public Transform Pivot = null!;

    public CandyBubble? BubbleTemplate;

    readonly CompositeDisposable _subscriptions = [];
    readonly SerialDisposable _light = new();
    CurrencyModel? _currencies;
    CandyBubble? _bubble;
    bool _isInLevel, _isHighlighted;

    Transform ILitBubble.BubblePoint => _bubble?.Transform ?? Pivot;

    /// <summary>Lets the bubble show how many sweets the player has. In a room that is shown without the game there are none.</summary>
    public void Init()
    {
        _subscriptions.Clear();
        if (!CoreHub.IsGameRunning)
            return;
        _currencies = CoreHub.Models.Get<CurrencyModel>();
        _isInLevel = CoreHub.States.Current is LevelState;
        _subscriptions.Add(CoreHub.Events.OnGameStateBeginSwitch.AddListener(change =>
        {
            if (change.OldState is not LevelState)
                return;
            _isInLevel = false;
            Show(0);
        }));
        _subscriptions.Add(CoreHub.Events.OnGameStateSwitched.AddListener(change =>
        {
            if (change.NewState is not LevelState)
                return;
            _isInLevel = true;
            Show(_currencies.GetBalance(CurrencyTypeEnum.Candies));
        }));
        _subscriptions.Add(_currencies.ObserveBalance(CurrencyTypeEnum.Candies).Subscribe(Show));
    }

    /// <summary>Lights the bubble for a lesson. A bubble that comes later is lit as well.</summary>
    public void SetHighlight(bool isOn)
    {
        _isHighlighted = isOn;
        Light();
    }

    void Light() => _light.Disposable = _isHighlighted && _bubble.IsAlive() ? Highlighter.Hold(_bubble.SceneObject) : null;

    protected override void OnDestroy()
    {
        _light.Dispose();
        _subscriptions.Dispose();
        Hide();
    }

    void Show(int candies)
    {
        if (!_isInLevel || candies <= 0)
        {
            Hide();
            return;
        }
        if (_bubble == null)
            Spawn();
        _bubble?.Amount.Value = candies;
    }

    void Spawn()
    {
        if (PlacementHints.Of(BubbleTemplate, count: 1).HangOver(Pivot, 1 / FadeDuration) is not { } bubble)
            return;
        _bubble = bubble;
        Light();
        PlayCue();
        bubble.OnReleasing += static _ => PlayCue();
        bubble.OnComplete += _ =>
        {
            if (_bubble == bubble)
                _bubble = null;
        };
    }

    void Hide()
    {
        var bubble = _bubble;
        _bubble = null;
        Light();
        if (bubble.IsAlive())
            bubble.Release();
    }

    static void PlayCue() => GameSessionContext.Running?.RestaurantSounds?.Play(RestaurantSoundCue.WaiterBubble);
}
