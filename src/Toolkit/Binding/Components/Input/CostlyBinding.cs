using Engine;

namespace Binding;

/// <summary>Says whether the control on its object costs something now. What is free answers at once.</summary>
public class CostlyBinding : BoolBinding
{
    protected override void OnValueUpdated(bool instant) => Get<Costly>()?.Enabled = BoolValue;
}
