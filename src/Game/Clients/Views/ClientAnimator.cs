using Engine;
using Game.Config;
using Game.World;
using Varnholt.Tools.ActionExtensions;

namespace Game.Clients;

/// <summary>
/// Turns what a guest feels and does into the movements of his figure. It moves the figure by hand, as fast as time goes for
/// the guest: who is frozen stands still.
/// </summary>
public sealed class ClientAnimator : Behaviour
{
    const float StandUpDelay = 0.3f, FadeDelay = 0.3f, FadeSeconds = 1;   // seconds
    const float SecondsBetweenRandoms = 0.2f;
    const float LongestStart = 5;         // seconds that a guest's movement is ahead when he comes, at most, so that no two move alike
    const float SpeedSmoothing = 0.05f;   // seconds
    const float SlowestTime = 0.05f;      // a guest whose time goes slower than this stands still
    const float NearestGoal = 0.1f;       // units from his goal at which a guest stops moving his legs
    const float LastSteps = 0.9f;         // units before the exit on which a guest fades
    const float SteepWay = 0.8f;          // a guest is seen from behind when more than this part of his step leads up the room

    // Parameters of the animator.
    static readonly int _random = Hash("Random"), _mood = Hash("Mood"), _interaction = Hash("Interaction"),
        _velocity = Hash("Velocity"), _isMoving = Hash("IsMoving"), _isAway = Hash("IsAway"),
        _beginStandUp = Hash("BeginStandUp"), _isSitting = Hash("IsSitting"), _isAtTable = Hash("IsAtTable"),
        _hasOrder = Hash("HasOrder"), _hasFood = Hash("HasFood"), _hasTimer = Hash("HasTimer"), _timer = Hash("Timer"),
        _orderReceivedEvent = Hash("OrderReceivedEvent"), _checkoutEvent = Hash("CheckoutEvent"),
        _receptionFailEvent = Hash("ReceptionFailEvent");

    /// <summary>The animator of the figure, on the object of the figure.</summary>
    public Animator Animator = null!;
    public FigureRenderer Skeleton = null!;

    /// <summary>The part of the guest that is mirrored when he turns.</summary>
    public Transform ViewRoot = null!;
    public NavigationAgent? NavigationAgent;

    /// <summary>Name of a slot by which figures are known that can be seen from behind.</summary>
    public string BackPart = "";

    /// <summary>Seconds that a turn takes.</summary>
    public float TurnDuration = 0.15f;

    /// <summary>How low the guest is in the middle of a turn.</summary>
    public float TurnScale = 0.8f;

    /// <summary>Where the figure shows what it eats or holds.</summary>
    public InteractableObjectAttachmentInfo[] Attachments = [];

    /// <summary>How the figure looks when it is wholly frozen.</summary>
    public ColorShift FreezeColor = ColorShift.None;

    readonly FigureSkin _runtimeSkin = new("Runtime Skin");
    readonly List<Action> _fadedOut = [];
    IClient? _client;
    IDisposable? _events;
    ClientEvent _event;
    ClientStateFlags _state;
    ClientConsumption? _consumption;
    LookDirection _side;
    bool _hasBack;
    float _speed, _acceleration, _untilRandom, _untilStanding, _freeze, _opacity;
    float _turn = 1;   // how much of the last turn is done; from the middle on the guest is mirrored
    Tween? _fade;

    static int Hash(string parameter) => Animator.Hash(parameter);

    public void Configure(IClient client)
    {
        _client = client;
        _events?.Dispose();
        _events = client.Events.Subscribe(what => _event = what);
    }

    public void FadeIn()
    {
        _fade?.Complete();
        SetOpacity(0);
        _fade = Tween.Float(0, 1, FadeSeconds, SetOpacity).SetDelay(FadeDelay).SetUnscaled().SetTarget(SceneObject);
    }

    /// <param name="onDone">Called once, when nothing can be seen any more.</param>
    public void FadeOut(Action? onDone)
    {
        if (onDone != null)
            _fadedOut.Add(onDone);
        _fade?.Complete();
        _fade = Tween.Float(_opacity, 0, FadeSeconds, SetOpacity).SetUnscaled().SetTarget(SceneObject).OnComplete(TellFadedOut);
    }

    void TellFadedOut()
    {
        Action[] listeners = [.. _fadedOut];
        _fadedOut.Clear();
        foreach (var onDone in listeners)
            onDone.TryCatchCall();
    }

    protected override void OnStart()
    {
        Skeleton.Figure!.Skin = _runtimeSkin;
        _hasBack = Skeleton.Data!.FindSlot(BackPart) >= 0;
        var voice = Animator.SceneObject.GetOrAdd<SkeletonVoiceInstance>();
        Animator.Enabled = false;
        Animator.Step(Engine.Random.Range(0, LongestStart));
        voice.ShutUp();   // whatever he had to say before he came
        FadeIn();
    }

    protected override void OnUpdate()
    {
        if (_client is not { } client)
            return;
        var seconds = Time.Delta;
        ShowWalk(client, seconds);
        Turn(client, seconds);
        ShowState(client, seconds);
        ShowFeelings(client, seconds);
        ShowFreeze(client.FreezeEffect.Value);
        var time = client.TimeScale.Value < SlowestTime ? 0 : client.TimeScale.Value;
        if (seconds * time > 0)
            Animator.Step(seconds * time);
    }

    void ShowWalk(IClient client, float seconds)
    {
        if (NavigationAgent is not { } agent)
            return;
        var way = agent.Velocity;
        _speed = Smoothing.Follow(_speed, SpeedOf(way, client.TimeScale.Value), ref _acceleration, SpeedSmoothing, seconds);
        Animator.SetFloat(_velocity, Math.Abs(_speed));
        Animator.SetBool(_isMoving, agent.DistanceToMove > NearestGoal && !agent.IsPaused);
        // Until the door serves his last wish, he may still be on his last steps to the desk.
        if (client.CurrentWish is LeaveWishStep { State: WishStep.WishState.Process } && agent.DistanceToMove is > 0 and < LastSteps)
            SetOpacity(agent.DistanceToMove / LastSteps);
        if (_hasBack && way != Vector2.Zero)
            Animator.SetBool(_isAway, way.Y > SteepWay * way.Length());
    }

    /// <summary>How fast the guest would walk if his time went normally; below 0 to the left.</summary>
    static float SpeedOf(Vector2 way, float time)
    {
        if (time <= 0)
            return 0;
        var speed = way.Length() / time;
        return way.X < 0 ? -speed : speed;
    }

    /// <summary>Turns the guest by mirroring him in the middle of a short squeeze.</summary>
    void Turn(IClient client, float seconds)
    {
        var side = client.View.LookDirection.Value;
        if (side != _side)
        {
            _side = side;
            // A guest who was mirrored already is squeezed anew from where he is.
            if (_turn >= 0.5f)
                _turn = 1 - _turn;
        }
        if (_turn >= 1)
            return;
        _turn = Math.Min(1, _turn + seconds / TurnDuration);
        var scale = ViewRoot.LocalScale;
        if (_turn >= 0.5f)
            scale.X = _side == Equipment.FacingSide.Right ? -1 : 1;
        scale.Y = 1 - (1 - TurnScale) * MathF.Sin(_turn * MathF.PI);
        ViewRoot.LocalScale = scale;
    }

    void ShowState(IClient client, float seconds)
    {
        if (client.State.Value != _state)
            ChangeState(client.State.Value);
        if (_untilStanding <= 0)
            return;
        _untilStanding -= seconds;
        if (_untilStanding <= 0)
            ShowSeat(_state);
    }

    void ChangeState(ClientStateFlags state)
    {
        Animator.SetBool(_hasFood, (state & ClientStateFlags.HasFood) != 0);
        Animator.SetBool(_hasOrder, (state & ClientStateFlags.HasOrder) != 0);
        Skeleton.Enabled = (state & ClientStateFlags.Indoors) == 0;
        if ((_state & ~state & ClientStateFlags.Sitting) != 0)
        {
            // He stays on his seat until he has come up.
            Animator.SetTriggerDeferred(_beginStandUp);
            _untilStanding = StandUpDelay;
        }
        else if (_untilStanding <= 0)
            ShowSeat(state);
        _state = state;
    }

    void ShowSeat(ClientStateFlags state)
    {
        Animator.SetBool(_isAtTable, (state & ClientStateFlags.AtTable) != 0);
        Animator.SetBool(_isSitting, (state & ClientStateFlags.Sitting) != 0);
    }

    void ShowFeelings(IClient client, float seconds)
    {
        _untilRandom -= seconds;
        if (_untilRandom <= 0)
        {
            _untilRandom = SecondsBetweenRandoms;
            Animator.SetFloat(_random, Engine.Random.Value);
        }
        var patience = client.CurrentWish?.PatienceTimer?.Phase;
        Animator.SetInteger(_mood, (int)client.Mood.Value);
        Animator.SetBool(_hasTimer, patience != null);
        if (patience != null)
            Animator.SetInteger(_timer, (int)patience);
        if (client.Interaction.Value != _consumption)
        {
            _consumption = client.Interaction.Value;
            Animator.SetInteger(_interaction, (int)(_consumption?.EatingMode ?? EatingMode.None));
            HoldItem(_consumption).Forget();
        }
        if (TriggerOf(_event) is { } trigger)
            Animator.SetTriggerDeferred(trigger);
        _event = ClientEvent.None;
    }

    static int? TriggerOf(ClientEvent what) => what switch
    {
        ClientEvent.OrderReceived => _orderReceivedEvent,
        ClientEvent.Checkout => _checkoutEvent,
        ClientEvent.ReceptionFail => _receptionFailEvent,
        _ => null,
    };

    async Task HoldItem(ClientConsumption? consumption)
    {
        _runtimeSkin.Clear();
        if (consumption?.Item is not { } item)
            return;
        if (Array.Find(Attachments, places => places.Type == consumption.EatingMode) is not { } shown)
            return;
        var sprite = await item.LoadView(consumption.EatingMode == EatingMode.Hold ? ItemViewKind.GrabbedIdle : ItemViewKind.GrabbedInUse);
        // He may have finished meanwhile.
        if (sprite == null || _consumption != consumption || !this.IsAlive())
            return;
        var data = Skeleton.Data!;
        foreach (var place in shown.Attachments)
        {
            var slot = data.FindSlot(place.Slot);
            if (slot >= 0 && data.DefaultSkin.Get(slot, place.Key) is { } attachment)
                _runtimeSkin.Set(slot, place.Key, attachment.With(sprite));
        }
    }

    void ShowFreeze(float strength)
    {
        strength = Math.Clamp(strength, 0, 1);
        if (strength == _freeze)
            return;
        _freeze = strength;
        Skeleton.Saturation = 1 + strength * (FreezeColor.Saturation - 1);
        Skeleton.Lightness = 1 + strength * (FreezeColor.Lightness - 1);
        ApplyColor();
    }

    void SetOpacity(float opacity)
    {
        _opacity = opacity;
        ApplyColor();
    }

    void ApplyColor()
    {
        var tint = FreezeColor.Tint;
        Skeleton.Color = new(1 + _freeze * (tint.R - 1), 1 + _freeze * (tint.G - 1), 1 + _freeze * (tint.B - 1), _opacity);
    }

    protected override void OnDestroy() => _events?.Dispose();
}
