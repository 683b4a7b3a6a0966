using System.Linq;
using System.Threading;
using Binding;
using Engine;
using Game.Models;
using Game.Ui;
using SVCore;

namespace Game.Events;

using CollectStateEnum = TreasureLotView.CollectStateEnum;
using TreasureTypeEnum = TreasureLotView.TreasureTypeEnum;

/// <summary>
/// The window of the treasure that winds through the garden like a snake. The first place holds the lot that can be had. When that is
/// taken, all others crawl one place forward, and a new lot appears at the end.
/// </summary>
public sealed class UIEndlessTreasure_SnakeContext : TreasureWindow<EndlessTreasure_SnakeModel>
{
    // Seconds of game time.
    const float DisappearSeconds = 0.5f, MoveSeconds = 0.6f, MoveStep = 0.3f, AppearSeconds = 0.6f;

    [Authored] EventReference _moveSound = default, _appearSound = default, _disappearSound = default;

    readonly ListProperty<EndlessTreasure_SnakeListElement> _items = new();
    Vector3[]? _pathLine;   // where the slots lay when they were first seen

    public sealed class EndlessTreasure_SnakeListElement : BaseListElementData
    {
        public readonly NestedProperties<TreasureLotView> Lot = new();

        public Transform View => LinkedSceneObject!.Transform;

        public void Show(int tier, TreasureLot lot, Sprite? coinsIcon)
        {
            Lot.Value.Show(tier, lot);
            Lot.Value.ShowRewards(lot.Rewards, coinsIcon);
        }
    }

    protected override GenericOperationSource Source => GenericOperationSource.EndlessTreasure_SnakeEvent;

    protected override TreasureStateData StateData => GetState<EndlessTreasure_SnakeState>().GetData();

    protected override TreasureLotView? FindNext() => _items[0]?.Lot.Value;

    protected override void ShowLots()
    {
        if (_pathLine == null)
        {
            _pathLine = [.. _items.Select(static slot => slot.View.LocalPosition)];
            foreach (var slot in _items)
                slot.Lot.Value.BuyAction.Subscribe(_ => OnBuy(slot.Lot.Value));
        }
        var tier = Model.CurrentTier.Value;
        for (var i = 0; i < _items.Count; i++)
        {
            Tween.Kill(_items[i].View);   // the window may have been closed while the lots crawled
            _items[i].View.LocalPosition = _pathLine[i];
            _items[i].Show(tier + i, Model.GetLot(tier + i), CoinsIcon);
            _items[i].Lot.Value.UpdateStatus(tier, instant: true);
        }
    }

    void OnBuy(TreasureLotView lot)
    {
        if (lot.CollectState.Value == CollectStateEnum.Available)
            Buy(lot);
        else
            SayNotYet(lot.BuyButtonSource.Value, PopupOrientation.Above);
    }

    protected override void OnCollected(TreasureLotView lot) => CrawlAsync(GetOnDeactivateCancellationToken()).Forget();

    async Task CrawlAsync(CancellationToken token)
    {
        using var inputLock = CoreHub.Input.Disable(this);
        var tier = Model.CurrentTier.Value;
        var last = _items.Count - 1;
        Play(_disappearSound);
        _items[0].Lot.Value.CollectState.Value = CollectStateEnum.Collected;
        if (last > 0)
            _items[1].Lot.Value.TreasureType.Value = TreasureTypeEnum.Gold;
        await Wait.Seconds(DisappearSeconds, token);
        for (var i = 1; i <= last; i++)
        {
            Play(_moveSound);
            _items[i].View.LocalMoveTo(_pathLine![i - 1], MoveSeconds).SetEase(Ease.InOutBack);
            await Wait.Seconds(MoveStep, token);
        }
        Play(_appearSound);
        var newest = _items[0];
        newest.View.LocalPosition = _pathLine![last];
        newest.Show(tier + last, Model.GetLot(tier + last), CoinsIcon);
        newest.Lot.Value.TreasureType.SetValue(TreasureTypeEnum.Common, instant: true);
        newest.Lot.Value.UpdateStatus(tier, instant: false);
        await Wait.Seconds(AppearSeconds, token);
        newest.View.MoveToFront();   // the list fills the slots in the order in which they lie
        _items.Move(0, last);
        _items[0].Lot.Value.UpdateStatus(tier, instant: true);
    }

    static void Play(EventReference sound) => CoreHub.SoundController.Play2DSound(sound);
}
