using Engine;
using Game.Config;

namespace Game.Progression;

/// <summary>Something that can be given to the player. How much of it stands beside it, in a <see cref="RewardAmount"/>.</summary>
public abstract class BaseRewardConfig : IdentifiableScriptable
{
    [Authored] string _alias = "";
    [Authored] LocalizedString _localizedName, _localizedDescription;
    [Authored] Sprite? _icon, _groupIcon;
    [Authored] bool _importantReward;

    /// <summary>The name of the reward in tables. For a currency it is the name in <see cref="Models.CurrencyTypeEnum"/>.</summary>
    public string Alias => _alias;

    public LocalizedString LocalizedName => _localizedName;

    public LocalizedString LocalizedDescription => _localizedDescription;

    public Sprite? Icon => _icon;

    /// <summary>The picture under which rewards of one kind are summed up.</summary>
    public Sprite? GroupIcon => _groupIcon.IsAlive() ? _groupIcon : _icon;

    /// <summary>True for a reward that shines where it is shown.</summary>
    public bool ImportantReward => _importantReward;

    public virtual string RewardDescription => _localizedDescription.Get();
}
