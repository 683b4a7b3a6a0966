using Game.Models;
using SVCore;

namespace Game.Ui;

/// <summary>Before a level: what it wants, and what the player takes along.</summary>
public sealed class BriefingState : BaseRestorableState
{
    public sealed class BriefingData : RestorableStateData
    {
        /// <summary>Chosen when the window opens. The window forgets them then.</summary>
        public IReadOnlyList<BoostTypeEnum> Boosts { get; set; } = [];

        /// <summary>The window is there at once, the next time only.</summary>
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
        Deactivate<UIMainMenuContext>();   // two buttons that say the same would be one too many; it comes back with its state
        Activate<UILevelBriefingContext>(Data.NoAnimation ? ContextActionFlags.NoAnimation : ContextActionFlags.None);
        Data.NoAnimation = false;
    }

    protected override void OnDisableState()
    {
        Deactivate<UILevelBriefingContext>();
        base.OnDisableState();
    }
}
