using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>Shows what the player gets, as a picture and an amount, on its way to where it belongs.</summary>
public sealed class RewardHint : UIFloatingHint
{
    public Image? Icon;
    public SceneObject? TextGroup;
    public Text? Amount;

    /// <summary>Writes an amount beside the picture, or nothing when it is 0.</summary>
    public RewardHint SetAmount(int amount) => SetAmount(amount < 1 ? "" : StringTools.IntToString(amount));

    public RewardHint SetAmount(string amount)
    {
        TextGroup?.SetActive(amount != "");
        Amount?.Content = amount;
        return this;
    }

    public RewardHint SetIcon(Sprite? icon)
    {
        Icon?.Sprite = icon;
        return this;
    }
}
