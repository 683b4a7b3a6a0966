using Game.Models;
using SVCore;

namespace Game.Ui;

/// <summary>Before a level the player sees what it asks for, and chooses what he takes along.</summary>
public sealed class BriefingState : BaseRestorableState
{
    public sealed class BriefingData : RestorableStateData
    {
        /// <summary>The boosts that are chosen already when the window opens. It forgets them then.</summary>
        public IReadOnlyList<BoostTypeEnum> Boosts { get; set; } = [];

        /// <summary>True shows the window at once. This holds only for the next time.</summary>
        public bool NoAnimation { get; set; }
    }

    public BriefingData Data => RawData as BriefingData ?? new();

    protected override void CreateDefaultData() => SetData(new BriefingData());

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UILevelBriefingContext>();
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        Deactivate<UIMainMenuContext>();   // its button says the same as the one here
        Activate<UILevelBriefingContext>(Data.NoAnimation ? ContextActionFlags.NoAnimation : ContextActionFlags.None);
        Data.NoAnimation = false;
    }

    protected override void OnDisableState()
    {
        Deactivate<UILevelBriefingContext>();
        base.OnDisableState();
    }
}
