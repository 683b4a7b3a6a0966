using Engine;
using Game.Config;
using Game.Models;

namespace Game.Boosts;

/// <summary>A boost: what it is called, what it looks like and when the player may use it.</summary>
public abstract class BaseBoostConfig : IdentifiableScriptable
{
    [Authored] LocalizedString _localizedName, _localizedDescription;
    [Authored] Sprite? _icon;
    [Authored] AssetReference<SceneObject> _view, _viewWithSound;
    [Authored] string _useSound = "";
    [Authored] BoostTypeEnum _boostType;
    [Authored] BoostStage _stage;

    public LocalizedString LocalizedName => _localizedName;

    public LocalizedString LocalizedDescription => _localizedDescription;

    public Sprite? Icon => _icon;

    public AssetReference<SceneObject> View => _view;

    /// <summary>The view that can also be heard, if there is one.</summary>
    public AssetReference<SceneObject> ViewVoiced => _viewWithSound.IsSet ? _viewWithSound : _view;

    /// <summary>The path of the sound event that plays when the boost is used.</summary>
    public string UseSound => _useSound;

    public BoostTypeEnum BoostType => _boostType;

    public BoostStage Stage => _stage;

    /// <summary>How long the boost works, in seconds. Below 0, it works until the level is over.</summary>
    public virtual double ActivePeriod => -1;

    public BoostActivationType ActivationType => ActivePeriod switch
    {
        < 0 => BoostActivationType.Infinite,
        > 0 => BoostActivationType.Timed,
        _ => BoostActivationType.OneShot,
    };
}
