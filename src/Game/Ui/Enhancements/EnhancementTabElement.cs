using Binding;
using Engine;
using Game.Models;
using Game.Progression;
using SVCore;

namespace Game.Ui;

using ProgressStageEnum = UIEnhancementShopContext.ProgressStageEnum;

/// <summary>An upgrade in the column at the side of the shop.</summary>
public sealed class EnhancementTabElement : BaseListElementData
{
    readonly BoolProperty _isSelected = new(), _isVisibleRecommendation = new();
    readonly BoolProperty _isCompleted = new(), _isInDelivery = new(), _isLocked = new();
    readonly LocalizedStringProperty _name = new();
    readonly SpriteProperty _icon = new();
    readonly StringProperty _level = new(""), _unlockLevel = new("");
    readonly TransformProperty _transform = new();
    ProgressStageEnum _stage;

    public EnhancementTabElement() : this(null!) { }

    public EnhancementTabElement(EnhancementConfig config) => Config = config;

    public EnhancementConfig Config { get; }

    /// <summary>The place of the tab, for lessons that point at it.</summary>
    public Transform? Transform => _transform.Value;

    public Sprite? Icon { set => _icon.Value = value; }

    /// <param name="opensWith">The level of the restaurant with which a locked upgrade opens.</param>
    public void Show(EnhancementUpgradeState state, EnhancementLevelData next, ProgressStageEnum stage, int opensWith)
    {
        _stage = stage;
        _name.Value = next.LocalizedName;
        _level.Value = $"{state.Level + 1}/{Config.TotalEnhancementLevels}";
        _unlockLevel.Value = UIEnhancementShopContext.TellWhenItOpens(stage, opensWith);
        _isLocked.Value = stage is ProgressStageEnum.InitialLock or ProgressStageEnum.UpgradeLock;
        _isCompleted.Value = stage == ProgressStageEnum.Complete;
        _isInDelivery.Value = state.DeliveryState == DeliveryState.InProgress;
    }

    public void Mark(bool isSelected, bool isRecommended)
    {
        _isSelected.Value = isSelected;
        _isVisibleRecommendation.Value = isRecommended && _stage == ProgressStageEnum.InProgress;
    }
}
