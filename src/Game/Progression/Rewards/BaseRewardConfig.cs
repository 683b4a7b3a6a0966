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

    /// <summary>By which tables name it. Currencies are called like their number's name.</summary>
    public string Alias => _alias;

    public LocalizedString LocalizedName => _localizedName;

    public LocalizedString LocalizedDescription => _localizedDescription;

    public Sprite? Icon => _icon;

    /// <summary>Where rewards of one kind are shown together.</summary>
    public Sprite? GroupIcon => _groupIcon.IsAlive() ? _groupIcon : _icon;

    /// <summary>It shines.</summary>
    public bool ImportantReward => _importantReward;

    public virtual string RewardDescription => _localizedDescription.Get();
}
