using System.Linq;
using Engine;
using Game.Config;
using Game.Models;
using Game.Shop;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// The fitting room of a player who can afford a lot. "outfits#N" dresses the waiter and the administrator in the N-th of many looks, and
/// "outfits#N-menu" shows them in the main menu.
/// </summary>
static class OutfitsPage
{
    const int FirstLevelWithClothes = 8;

    [DrawnAs("outfits")]
    static void Show(string look)
    {
        GameProgram.StartWithoutLessons();
        Open(look).Forget();
    }

    static async Task Open(string look)
    {
        await Wait.Until(StatesManager.IsSettledIn<MainMenuState>);
        CoreHub.Models.Get<CurrencyModel>().Add(CurrencyTypeEnum.Soft, 2500, GenericOperationSource.Unknown);
        CoreHub.Models.Get<CurrencyModel>().Add(CurrencyTypeEnum.Hard, 150, GenericOperationSource.Unknown);
        if (int.TryParse(look.Split('-')[0], out var seed))
            foreach (var character in (AgentType[])[AgentType.Waiter, AgentType.Admin])
                Dress(character, new(seed));
        if (look.EndsWith("menu"))
        {
            var progress = CoreHub.Models.Get<ProgressModel>();
            for (var level = LevelId.First; level.Level <= FirstLevelWithClothes; level = level.Next)
                progress.SetLevelCompleted(level, true);
            CoreHub.ContextManager.Get<AvatarRendererContext>().RenderAsync().Forget();
        }
        else
            CoreHub.States.Open<CharacterOutfitState>();
    }

    static void Dress(AgentType character, System.Random chance)
    {
        var outfits = CoreHub.Models.Get<OutfitModel>();
        foreach (var slot in outfits.GetSlots(character))
        {
            var items = outfits.GetCatalog(character).GetItems(slot).ToArray();
            outfits.Equip(items[chance.Next(items.Length)], character);
        }
    }
}
