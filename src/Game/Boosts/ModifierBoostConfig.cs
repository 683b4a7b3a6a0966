using Engine;
using Game.Config;

namespace Game.Boosts;

/// <summary>A boost that changes one number of a level until its end. Two formulas say how, and by how much.</summary>
public sealed class ModifierBoostConfig : BaseBoostConfig
{
    [Authored] FormulaId _typeFormula, _valueFormula;

    public FormulaId TypeFormula => _typeFormula;

    public FormulaId ValueFormula => _valueFormula;

    public ModifierKind ParameterType => BoostParameterMap.GetModifierKind(BoostType);
}
