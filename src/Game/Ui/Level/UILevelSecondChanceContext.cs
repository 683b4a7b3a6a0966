using System.Linq;
using Binding;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Models;
using Game.Shop;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>Offers more time for a lost level, with a boost against what went wrong.</summary>
public sealed class UILevelSecondChanceContext : BaseUIContext
{
    [Authored] Sprite? _placeholderBoostIcon;
    [Authored] LocalizedString _placeholderBoostName;

    readonly IntProperty _secondChancePrice = new(), _secondChanceTickets = new();
    readonly BoolProperty _hasTicket = new();
    readonly IntProperty _coins = new();
    readonly BoolProperty _canPay = new(true);
    readonly TransformProperty _buyButton = new();
    readonly ListProperty<BoostElementData> _boosts = new();
    SecondChanceState.OfferData _data = null!;

    public sealed class BoostElementData : BoostSourceElement
    {
        readonly LocalizedStringProperty _name = new(), _description = new();
        readonly SpriteProperty _boostIcon = new();
        readonly BoolProperty _isVisiblePlus = new();

        public BoostElementData() { }

        public BoostElementData(Sprite? icon, LocalizedString name, LocalizedString description, bool isVisiblePlus) =>
            (_boostIcon.Value, _name.Value, _description.Value, _isVisiblePlus.Value) = (icon, name, description, isVisiblePlus);
    }

    public void UseSecondChance()
    {
        if (IsStatesBusy)
            return;
        if (!_data.Controller.Use([.. _boosts.TakeLast(_data.Controller.FreeBoosts().Count)], out _))
        {
            GetContext<PurchaseContext>().LeadToShop(_data.Controller.Price, pauseGame: true);
            return;
        }
        SwitchState<LevelState>(addToStack: true);
        _data.Report(true);
    }

    [GameHotkey(InputActionType.NavBack)]
    public void Close()
    {
        if (IsStatesBusy)
            return;
        SwitchState<LevelState>(addToStack: true);
        _data.Controller.Decline();
        _data.Report(false);
    }

    protected override void OnShadowClicked() => Close();

    protected override void OnActivate()
    {
        base.OnActivate();
        _data = GetState<SecondChanceState>().Data;
        var currencies = CoreHub.Models.Get<CurrencyModel>();
        _secondChancePrice.Value = _data.Controller.Price.Amount;
        currencies.ObserveBalance(CurrencyTypeEnum.SecondChanceTicket).Subscribe(tickets =>
        {
            (_secondChanceTickets.Value, _hasTicket.Value) = (tickets, tickets > 0);
            _canPay.Value = _data.Controller.CanUse(out _);
        }).AddTo(OnDeactivateDisposables);
        currencies.ObserveBalance(CurrencyTypeEnum.Soft).Subscribe(coins =>
        {
            _coins.Value = coins;
            _canPay.Value = _data.Controller.CanUse(out _);
        }).AddTo(OnDeactivateDisposables);
        ShowBoosts(_data.Controller.FreeBoosts());
    }

    /// <summary>The time first, which every offer gives, then the help; with a plus between them.</summary>
    void ShowBoosts(IReadOnlyList<BoostTypeEnum> boosts)
    {
        _boosts.Clear();
        _boosts.Add(new(_placeholderBoostIcon, _placeholderBoostName, default, isVisiblePlus: false));
        var database = GetContext<DatabasesContext>().BoostDB;
        foreach (var boost in boosts.Select(database.Get).OfType<BaseBoostConfig>())
            _boosts.Add(new(boost.Icon, boost.LocalizedName, boost.LocalizedDescription, isVisiblePlus: _boosts.Count > 0));
    }
}
