using System.Threading;
using Engine;
using SVCore;

namespace Game.Shop;

public enum ShopSegment
{
    None = 0,
    Sets = 1,
    Products = 2,
}

/// <summary>How a lesson leads through the shop.</summary>
public interface IInAppShopView
{
    /// <summary>Ends when the shelf has moved there.</summary>
    Task ShowSegmentAsync(ShopSegment segment, CancellationToken token);

    /// <summary>Those that are paid with a film.</summary>
    Transform[] GetAdProducts();
}

/// <summary>The shop lies over whatever the player was doing.</summary>
public sealed class InAppShopState : BaseRestorableState
{
    public sealed class StateData : RestorableStateData
    {
        public bool PauseGame { get; init; }

        /// <summary>None while the shop is closed.</summary>
        public IInAppShopView? View { get; set; }
    }

    public StateData Data => RawData as StateData ?? new();

    protected override void CreateDefaultData() => SetData(new StateData());

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UIInAppShopContext>();
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        Activate<UIInAppShopContext>();
        if (!Data.PauseGame)
            return;
        CoreHub.PauseManager.Pause(this, forceSingleRefCounter: true);
        CoreHub.SoundController.SetPreset(SoundPreset.Pause);
    }

    protected override void OnDisableState()
    {
        base.OnDisableState();
        Deactivate<UIInAppShopContext>();
        CoreHub.PauseManager.Unpause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
    }
}
