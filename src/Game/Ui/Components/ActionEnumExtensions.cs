using Game.Config;
using Game.World;

namespace Game.Ui;

public static class ActionEnumExtensions
{
    /// <summary>The gesture with which a figure shows what it has just put on there.</summary>
    public static AgentUIAnimator.ActionEnum ToAction(this OutfitSlot slot) =>
        slot == OutfitSlot.Glasses ? AgentUIAnimator.ActionEnum.GlassesChange : (AgentUIAnimator.ActionEnum)((int)slot + 100);
}
