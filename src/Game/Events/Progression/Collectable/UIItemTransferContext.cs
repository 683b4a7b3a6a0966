using System.Globalization;
using System.Threading;
using Binding;
using Engine;
using SVCore;

namespace Game.Events;

using TransferItem = ItemTransferState.TransferItem;
using TransferMode = ItemTransferState.TransferMode;

/// <summary>
/// The window of the <see cref="ItemTransferState"/>: things pop up side by side, wait a moment, and fly off one after the other.
/// </summary>
public sealed class UIItemTransferContext : BaseUIContext
{
    const float RevealSeconds = 0.35f, RevealStep = 0.15f, Pause = 0.25f, EffectPause = 0.6f, FlightSeconds = 0.4f, FlightStep = 0.3f;

    /// <summary>The distance between two things, in units of the interface.</summary>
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

        public void Show(TransferItem item)
        {
            _icon.Value = item.Icon;
            _amount.Value = item.Amount > 1 ? item.Amount.ToString(CultureInfo.InvariantCulture) : "";
        }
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
            // Items that have arrived were seen before a dialog came in between.
            if (_data.Items.Count == 0 || !_data.HasArrived)
                await PlayTransferAnimationAsync(token);
        }
        finally
        {
            // Nobody may wait for them for ever, however this ends.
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
        _isScreenDarkened.Value = _data.Mode.HasFlag(TransferMode.Darken);
        _showEffect.Value = _data.Mode.HasFlag(TransferMode.Effect);
        SetupItems();
        await AnimateRevealAsync(token);
        await Wait.UnscaledSeconds(_showEffect.Value ? EffectPause : Pause, token);
        _isScreenDarkened.Value = false;
        _showEffect.Value = false;
        await AnimateFlightAsync(token);
    }

    void SetupItems()
    {
        _items.Clear();
        var middle = _presentationPoint.Value ?? Transform;
        var count = _data.Items.Count;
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

    /// <summary>Lets a thing fly to its goal, first to the side, then up or down.</summary>
    void Fly(RectTransform view, TransferItem item, float delay)
    {
        var start = (_presentationPoint.Value ?? Transform).Position;
        var goal = item.TargetPosition;
        var middle = (start + goal) / 2;
        var path = new CurvePiece(goal, start with { X = middle.X }, goal with { Y = middle.Y });
        view.MoveAlong(FlightSeconds, path).SetDelay(delay).SetEase(Ease.InSine).SetUnscaled();
        view.ScaleTo(item.TargetSize / view.Rect.Height, FlightSeconds).SetDelay(delay).SetEase(Ease.InSine).SetUnscaled()
            .OnComplete(() => view.SceneObject.SetActive(false));
    }

    static async Task ArriveAsync(TransferItem item, float seconds, CancellationToken token)
    {
        await Wait.UnscaledSeconds(seconds, token);
        item.MarkArrived();
    }
}
