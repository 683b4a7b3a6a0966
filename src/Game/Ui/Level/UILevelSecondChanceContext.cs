using System.Linq;
using Binding;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Shop;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>Offers more time for a lost level, with a boost against what went wrong.</summary>
public sealed class UILevelSecondChanceContext : BaseUIContext
{
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [InjectMark] readonly PurchaseContext _purchases = null!;
    [Authored] Sprite? _placeholderBoostIcon;
    [Authored] LocalizedString _placeholderBoostName;
    [Authored] Costly _cross = null!;

    readonly IntProperty _secondChancePrice = new(), _secondChanceTickets = new();
    readonly BoolProperty _hasTicket = new();
    readonly LocalizedStringProperty _hint = new();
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

        public BoostElementData(Sprite? icon, LocalizedString name, LocalizedString description, bool isVisiblePlus)
        {
            _boostIcon.Value = icon;
            _name.Value = name;
            _description.Value = description;
            _isVisiblePlus.Value = isVisiblePlus;
        }
    }

    public void UseSecondChance()
    {
        if (IsStatesBusy)
            return;
        if (!_data.Controller.Use([.. _boosts.TakeLast(_data.Controller.FreeBoosts().Count)], out _))
        {
            _purchases.LeadToShop(_data.Controller.Price, pauseGame: true);
            return;
        }
        OpenState<LevelState>();
        _data.Report(true);
    }

    /// <summary>Refuses the offer with Escape, or with a tap beside it, if the player has surely seen what that costs him.</summary>
    [GameHotkey(InputActionType.NavBack)]
    public void CloseFromElsewhere()
    {
        if (PressRule.HasStopped(_cross))
            Close();
    }

    public void Close()
    {
        if (IsStatesBusy)
            return;
        OpenState<LevelState>();
        _data.Controller.Decline();
        _data.Report(false);
    }

    protected override void OnShadowClicked() => CloseFromElsewhere();

    protected override void OnActivate()
    {
        base.OnActivate();
        _data = GetState<SecondChanceState>().Data;
        _secondChancePrice.Value = _data.Controller.Price.Amount;
        // Whoever has reached the goal is told what the time is for.
        var isGoalReached = _session.Targets?.Target?.IsSuccess() == true;
        var hint = isGoalReached ? LocKeys.UI.WindowLevelFailedWaitingHelp : LocKeys.UI.WindowLevelSecondChanceCloseHint;
        _hint.Value = hint.ToLocalizedString();
        _currencies.ObserveBalance(CurrencyTypeEnum.SecondChanceTicket).Subscribe(tickets =>
        {
            _secondChanceTickets.Value = tickets;
            _hasTicket.Value = tickets > 0;
            _canPay.Value = _data.Controller.CanUse(out _);
        }).AddTo(OnDeactivateDisposables);
        _currencies.ObserveBalance(CurrencyTypeEnum.Soft).Subscribe(coins =>
        {
            _coins.Value = coins;
            _canPay.Value = _data.Controller.CanUse(out _);
        }).AddTo(OnDeactivateDisposables);
        ShowBoosts(_data.Controller.FreeBoosts());
        GetContext<UIHUDTopbarContext>().ShineGoal().AddTo(OnDeactivateDisposables);   // how near the player has come
    }

    /// <summary>Lists what the player gets: more time, which every offer gives, and the boosts.</summary>
    void ShowBoosts(IReadOnlyList<BoostTypeEnum> boosts)
    {
        _boosts.Clear();
        _boosts.Add(new(_placeholderBoostIcon, _placeholderBoostName, default, isVisiblePlus: false));
        foreach (var boost in boosts.Select(_databases.BoostDB.Get).OfType<BaseBoostConfig>())
            _boosts.Add(new(boost.Icon, boost.LocalizedName, boost.LocalizedDescription, isVisiblePlus: _boosts.Count > 0));
    }
}
