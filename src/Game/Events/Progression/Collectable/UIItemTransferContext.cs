using System.Globalization;
using System.Threading;
using Binding;
using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.Events;

using TransferItem = ItemTransferState.TransferItem;
using TransferMode = ItemTransferState.TransferMode;

/// <summary>The window of the <see cref="ItemTransferState"/>: things pop up side by side, wait a moment, and fly off one after the other.</summary>
public sealed class UIItemTransferContext : BaseUIContext
{
    const float RevealSeconds = 0.35f, RevealStep = 0.15f, Pause = 0.25f, EffectPause = 0.6f, FlightSeconds = 0.4f, FlightStep = 0.3f;

    /// <summary>From one thing to the next, in units of the interface.</summary>
    public float HorizontalSpacing = 300;

    readonly ListProperty<ItemElement> _items = new();
    readonly BoolProperty _isScreenDarkened = new(), _showEffect = new();
    readonly TransformProperty _presentationPoint = new();
    ItemTransferState.TransferData _data = ItemTransferState.TransferData.Empty;

    public sealed class ItemElement : BaseListElementData
    {
        readonly SpriteProperty _icon = new();
        readonly StringProperty _amount = new("");

        public RectTransform View => (RectTransform)LinkedSceneObject!.Transform;

        public void Show(TransferItem item) => (_icon.Value, _amount.Value) = (item.Icon, item.Amount > 1 ? item.Amount.ToString(CultureInfo.InvariantCulture) : "");
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _data = GetState<ItemTransferState>().GetData();
        PlayAsync(GetOnDeactivateCancellationToken()).Forget();
    }

    async Task PlayAsync(CancellationToken token)
    {
        try
        {
            // The player comes back from a dialog that came in between, and has seen it.
            if (_data.Items.Count == 0 || !_data.HasArrived)
                await PlayTransferAnimationAsync(token);
        }
        finally
        {
            // Whoever waits for them must not wait for ever, however this ends.
            foreach (var item in _data.Items)
                item.MarkArrived();
            _items.Clear();
        }
        await Wait.While(static () => IsStatesBusy, token);
        GoBack();
    }

    async Task PlayTransferAnimationAsync(CancellationToken token)
    {
        foreach (var item in _data.Items)
            item.RaiseStarted();
        (_isScreenDarkened.Value, _showEffect.Value) = (_data.Mode.HasFlag(TransferMode.Darken), _data.Mode.HasFlag(TransferMode.Effect));
        SetupItems();
        await AnimateRevealAsync(token);
        await Wait.UnscaledSeconds(_showEffect.Value ? EffectPause : Pause, token);
        (_isScreenDarkened.Value, _showEffect.Value) = (false, false);
        await AnimateFlightAsync(token);
    }

    void SetupItems()
    {
        _items.Clear();
        var (middle, count) = (_presentationPoint.Value ?? Transform, _data.Items.Count);
        for (var i = 0; i < count; i++)
        {
            var element = _items.Add();
            element.Show(_data.Items[i]);
            element.View.LocalScale = Vector3.Zero;
            element.View.Position = middle.Position + new Vector3((i - (count - 1) / 2f) * HorizontalSpacing * middle.WorldScale.X, 0, 0);
        }
    }

    Task AnimateRevealAsync(CancellationToken token)
    {
        for (var i = 0; i < _items.Count; i++)
            _items[i].View.ScaleTo(1, RevealSeconds).SetEase(Ease.OutBack).SetDelay(i * RevealStep).SetUnscaled();
        return Wait.UnscaledSeconds(_items.Count * RevealStep + RevealSeconds, token);
    }

    async Task AnimateFlightAsync(CancellationToken token)
    {
        for (var i = 0; i < _items.Count; i++)
        {
            Fly(_items[i].View, _data.Items[i], i * FlightStep);
            ArriveAsync(_data.Items[i], i * FlightStep + FlightSeconds, token).Forget();
        }
        await Wait.UnscaledSeconds(_items.Count * FlightStep + FlightSeconds, token);
    }

    /// <summary>First to the side, then up or down.</summary>
    void Fly(RectTransform view, TransferItem item, float delay)
    {
        var (start, goal) = ((_presentationPoint.Value ?? Transform).Position, item.TargetPosition);
        view.MoveAlong(FlightSeconds, new CurvePiece(goal, start with { X = (start.X + goal.X) / 2 }, goal with { Y = (start.Y + goal.Y) / 2 }))
            .SetDelay(delay).SetEase(Ease.InSine).SetUnscaled();
        view.ScaleTo(item.TargetSize / view.Rect.Height, FlightSeconds).SetDelay(delay).SetEase(Ease.InSine).SetUnscaled()
            .OnComplete(() => view.SceneObject.SetActive(false));
    }

    static async Task ArriveAsync(TransferItem item, float seconds, CancellationToken token)
    {
        await Wait.UnscaledSeconds(seconds, token);
        item.MarkArrived();
    }
}
