using System.Threading;
using Engine;
using Game.Models;
using SVCore;

namespace Game.Shop;

/// <summary>The parts of the shelf, from the left to the right.</summary>
public enum ShopSegment
{
    None = 0,
    Sets = 1,
    Products = 2,
}

/// <summary>Lets a lesson lead the player through the shop.</summary>
public interface IInAppShopView
{
    /// <summary>Moves the shelf to one of its parts. Ends when it stands there.</summary>
    Task ShowSegmentAsync(ShopSegment segment, CancellationToken token);

    /// <summary>The lots that are had for watching an advertisement.</summary>
    Transform[] GetAdProducts();
}

/// <summary>The player is in the shop, which lies over whatever he was doing.</summary>
public sealed class InAppShopState : PausingWindowState<UIInAppShopContext>
{
    public sealed class StateData : RestorableStateData
    {
        public bool PauseGame { get; init; }

        /// <summary>What the player had too little of elsewhere. None when he has been told, or has come by himself.</summary>
        public CurrencyTypeEnum? Missing { get; set; }

        /// <summary>The window of the shop; none while it is closed.</summary>
        public IInAppShopView? View { get; set; }
    }

    public StateData Data => RawData as StateData ?? new();

    protected override void CreateDefaultData() => SetData(new StateData());

    protected override bool PausesGame => Data.PauseGame;
}
