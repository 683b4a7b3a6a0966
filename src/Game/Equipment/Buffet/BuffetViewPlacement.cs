using System.Reactive;
using Engine;
using Game.Config;

namespace Game.Equipment;

public sealed class BuffetViewPlacement() : LinePlacement<BuffetView>("Buffet Click")
{
    static readonly int _refill = Animator.Hash("Refill");
    static readonly int _slots = Animator.Hash("Slots");
    static readonly int _available = Animator.Hash("Available");

    public BuffetKind VersionCode;

    public override EquipmentType Code => BuffetSlotCode.ToEquipmentCode(VersionCode);

    /// <summary>Shows what stands on the buffet, until somebody else binds it.</summary>
    public IDisposable BindData(ViewData buffet)
    {
        var binding = Bind(buffet.Won, buffet.Lost);
        binding.Add(Show(buffet.Items, (view, items) => ShowItems(view, items, buffet.Slots())));
        binding.Add(buffet.Refilled.Subscribe(_ => Pulse(_refill)));
        return binding;
    }

    static void ShowItems(BuffetView view, IReadOnlyList<BaseItemConfig> items, int slots)
    {
        view.Animator?.SetInteger(_slots, slots);
        view.Animator?.SetInteger(_available, items.Count);
        view.FullSkin?.SetActive(items.Count > 0 && items.Count >= slots);
        view.PartialSkin?.SetActive(items.Count > 0 && items.Count < slots);
        for (var i = 0; i < view.SlotRenderers.Count; i++)
            view.SlotRenderers[i].Show(i < items.Count ? items[i] : null);
    }

    /// <summary>A buffet of the simulation as its view sees it.</summary>
    /// <param name="Slots">How many portions fit into the present view.</param>
    public sealed record ViewData(
        Func<int> Slots, IObservable<IReadOnlyList<BaseItemConfig>> Items, IObservable<Unit> Refilled,
        IObservable<Unit> Won, IObservable<Unit> Lost);
}
