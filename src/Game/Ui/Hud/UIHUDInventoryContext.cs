using Binding;
using Engine;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>
/// Shows what the waiter carries in each hand. A press on a hand drops it; where that would lose the level, only the second one does.
/// </summary>
public sealed partial class UIHUDInventoryContext : BaseUIContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [InjectMark] readonly RestaurantContext _restaurant = null!;

    const float ArrowSpeed = 8;   // radians a second

    /// <summary>Where the hands are on the screen.</summary>
    public readonly TransformProperty LeftHand = new(), RightHand = new();

    /// <summary>The panel with both hands.</summary>
    public readonly TransformProperty Hands = new();

    readonly SpriteProperty _leftHandItem = new(), _rightHandItem = new();
    readonly SpriteProperty _leftDropped = new(), _rightDropped = new();   // on its way into the bin
    readonly CommandProperty _onLeftDropped = new(), _onRightDropped = new();
    readonly BoolProperty _tutorialArrow = new();
    readonly ColorProperty _underlayColor = new(Color.White);
    readonly BoolProperty _isVisible = new();
    readonly BoolProperty _isUnpacking = new();   // new equipment may appear where the panel is, so that the panel comes after it
    readonly BaseItemConfig?[] _shown = new BaseItemConfig?[2];   // by hand

    public void DropLeftItem() => Drop(HandSlot.Left, _leftHandItem, _leftDropped, _onLeftDropped);

    public void DropRightItem() => Drop(HandSlot.Right, _rightHandItem, _rightDropped, _onRightDropped);

    /// <summary>Makes the hands blink, so that the player finds them.</summary>
    public void SetTutorialArrow(bool isShown)
    {
        _tutorialArrow.Value = isShown;
        if (!isShown)
            _underlayColor.Value = Color.White;
    }

    void Drop(HandSlot hand, SpriteProperty held, SpriteProperty dropped, CommandProperty onDropped)
    {
        if (IsStatesBusy || _session.AgentManager?.WaiterHands is not { } hands || !hands.Items.ContainsKey(hand))
            return;
        if (held.Value != null)
        {
            dropped.Value = held.Value;
            onDropped.Invoke();
        }
        hands.RemoveSlot(hand);
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _isVisible.Value = _databases.CalendarEventsConfig.IsUnlocked(CalendarFeatureNames.InventoryDrop, LevelState.CurrentLevel);
        _isUnpacking.SetValue(IsUnpacking(), instant: true);
        _isSignShown.Value = false;
        _session.Events.OnHandsFull.AddListener(ShowFullHands).AddTo(OnDeactivateDisposables);
    }

    bool IsUnpacking() => !_restaurant.WaitForEquipmentUpgradeAsync().IsCompleted;

    protected override void OnLateUpdate()
    {
        if (!IsActivated)
            return;
        _isUnpacking.Value = IsUnpacking();
        // A window may have hidden the sign, such as the pause, so that a press after it was not made in view of it.
        if (Time.UnscaledNow >= _signEnd || CoreHub.States.Current is not LevelState)
            _isSignShown.Value = false;
        var hands = _session.AgentManager?.WaiterHands;
        Show(HandSlot.Left, hands, _leftHandItem);
        Show(HandSlot.Right, hands, _rightHandItem);
        if (!_tutorialArrow.Value)
            return;
        var paleness = 1 - CoreHub.TimeTools.GetAngledTime(ArrowSpeed);
        _underlayColor.Value = new(1, paleness, paleness);
    }

    void Show(HandSlot hand, IAgentHands? hands, SpriteProperty picture)
    {
        var item = hands?.Items.GetValueOrDefault(hand);
        if (_shown[(int)hand] == item)
            return;
        _shown[(int)hand] = item;
        picture.Value = null;
        if (item != null)
            LoadPicture(hand, item, picture).Forget();
    }

    async Task LoadPicture(HandSlot hand, BaseItemConfig item, SpriteProperty picture)
    {
        var sprite = await item.LoadView(ItemViewKind.SmallIcon);
        if (_shown[(int)hand] == item)   // the hand may hold something else by now
            picture.Value = sprite;
    }
}
