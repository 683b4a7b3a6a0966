using System.Reactive.Disposables;
using Game.Boosts;
using Game.Config;
using Game.Models;

namespace Game.Level;

/// <summary>
/// Counts the boosts and second chances that the player has used in a level, and what they are worth. The free boosts of a second chance
/// are part of its price.
/// </summary>
public sealed class LevelSpendTracker(BoostsContext? boosts, GameEvents events, FormulasEvaluator formulas) : IDisposable
{
    const int BoostsInPack = 3;   // the price of a boost is that of a pack

    readonly CompositeDisposable _subscriptions = [];
    bool _counting;   // not while the level is lost and can be saved
    int _spentValue;

    public CurrencyAmount SpentValue => new(CurrencyTypeEnum.Soft, _spentValue);

    public int InLevelBoostsUsed { get; private set; }

    public int PreLevelBoostsUsed { get; private set; }

    public void Initialize()
    {
        _counting = true;
        _subscriptions.Add(events.OnPreLevelCompleted.AddListener(() => { _counting = false; }));
        _subscriptions.Add(events.OnSecondChanceUsed.AddListener(() =>
        {
            _spentValue += (int)formulas.EvaluateOrDefault(FormulaId.PriceForSecondChance, 0);
            _counting = true;
        }));
        if (boosts == null)
            return;
        boosts.BoostUsed += Count;
        _subscriptions.Add(Disposable.Create(() => boosts.BoostUsed -= Count));
    }

    public void Dispose() => _subscriptions.Dispose();

    void Count(BoostUseRequest use)
    {
        if (!_counting || !BoostParameterMap.IsForSale(use.BoostType))
            return;
        if (!formulas.Formulas.TryGetValue(BoostParameterMap.GetPriceFormula(use.BoostType), out var price))
            return;
        _spentValue += (int)(price.Evaluate() / BoostsInPack);
        if (BoostParameterMap.IsInGameBoost(use.BoostType))
            InLevelBoostsUsed++;
        else
            PreLevelBoostsUsed++;
    }
}
