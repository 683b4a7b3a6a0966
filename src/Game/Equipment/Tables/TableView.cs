using Engine;
using Game.Clients;
using Varnholt.Tools;

namespace Game.Equipment;

/// <summary>The visible part of a table: its seats, its dirt, and the foam while it is cleaned.</summary>
public sealed class TableView : AnimatedViewBase, IRandomizedView
{
    static readonly int _show = Animator.Hash("Show"), _hide = Animator.Hash("Hide");

    public Slot[] Slots = [];

    /// <summary>The dirt on the table. Its skin says what has been served.</summary>
    public FigureRenderer? DirtSkeleton;

    public Transform? WaiterPoint, CleaningPoint, WaiterQueuePoint, HintPoint;
    public ParticleSystem? SelectionFx, CleanImpactFx, CleanedFx, CleaningQueuedFx, BecameDirtyFx;
    public SceneObject? CleaningFx;
    public Animator? CleaningFxAnimator;

    /// <summary>Shows the orders of two guests in one bubble.</summary>
    public CompositeWishBubbleController? CompositeBubble;

    /// <summary>Names of the skins that the dirt can have.</summary>
    public string DefaultDirt = "", DrinkDirt = "", FoodDirt = "", DrinkAndFoodDirt = "";

    [Authored] RandomViewElement[] _randomElements = [];

    readonly ReactiveValue<bool> _isCleaning = new();

    public IReadOnlyList<RandomViewElement> RandomElements => _randomElements;

    public IReadOnlyReactiveValue<bool> IsCleaning => _isCleaning;

    internal override IEnumerable<Transform?> StandingPoints =>
        [WaiterPoint, CleaningPoint, .. Array.ConvertAll(Slots, static seat => seat.ClientTargetPoint)];

    public void SetCleaning(bool isOn)
    {
        _isCleaning.Value = isOn;
        if (isOn)
            CleaningFx?.SetActive(true);
        if (CleaningFxAnimator is not { IsActiveAndEnabled: true } animator)
            return;
        animator.ResetAllTriggers();
        animator.SetTrigger(isOn ? _show : _hide);
        animator.Step(0);
    }

    public void ShowDirt(DirtKind kind)
    {
        if (DirtSkeleton == null)
            return;
        DirtSkeleton.InitialSkin = kind switch
        {
            DirtKind.Drink => DrinkDirt,
            DirtKind.Food => FoodDirt,
            DirtKind.Drink | DirtKind.Food => DrinkAndFoodDirt,
            _ => DefaultDirt,
        };
    }

    [Authored]
    public sealed class Slot
    {
        /// <summary>Where a guest stands before he sits down and when he has got up.</summary>
        public Transform? ClientTargetPoint;

        public Transform? ClientChairPoint;

        /// <summary>Shows what stands in front of the guest.</summary>
        public SpriteRenderer? TableItem;
    }
}
