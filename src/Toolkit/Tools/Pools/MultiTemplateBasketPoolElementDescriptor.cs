using Engine;

namespace Varnholt.Tools;

/// <summary>Sits on a copy and tells from which template of its pool it was made.</summary>
public sealed class MultiTemplateBasketPoolElementDescriptor : Behaviour
{
    public int BasketIndex;
}
