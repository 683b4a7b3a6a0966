using System.Threading;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Shop;
using Game.Ui;
using SVCore;

namespace Game.Tutorial;

/// <summary>Shows that the staff can be dressed, and that the player can have a name.</summary>
[Tutorial("outfit", EventPresentationKind.OutfitShop)]
public sealed class OutfitTutorial : TutorialScenario
{
    protected override GameFeature[] LockedFeatures => [GameFeature.UIAutoWindows];

    protected override TutorialStepProcessor StateProcessor => TeachAsync;

    async Task TeachAsync(CancellationToken token)
    {
        await Actions.WaitForLoadingScreenAsync(token);
        if (States.Current is MainMenuState)
        {
            await Actions.WaitForRewardsAsync(token);
            await Actions.AskForTapAsync(Phrase(1), "Avatar", token);   // again, when something else has opened instead
        }
        else if (States.Current is CharacterOutfitState)
            await ShowWardrobeAsync(token);
    }

    async Task ShowWardrobeAsync(CancellationToken token)
    {
        using var page = HoldPage();
        var wardrobe = await Actions.WaitForContextActiveAsync<UICharacterOutfitContext>(token);
        wardrobe.ShowSlot(OutfitSlot.Hair);   // a newcomer can pay that
        object[] clothes = [await Actions.FindTaggedAsync("SkinSelector", token), await Actions.FindTaggedAsync("OutfitItems", token)];
        using (Actions.Highlight(clothes))
        using (Actions.Highlight(await Actions.FindTaggedAsync("OutfitCharacter", token)))
        using (wardrobe.TryClothesOn())
            await Actions.ShowPhraseAsync(Phrase(2), token: token);
        await AskBesideCharacterAsync(3, "NextCharacterButton", token);
        if (CoreHub.Models.Get<PlayerModel>().Character.Value != AgentType.Admin)
            await AskBesideCharacterAsync(4, "SelectCharacterButton", token);
        await Actions.AskForTapAsync(Phrase(5), "NameField", token);
        Complete();
    }

    async Task AskBesideCharacterAsync(int phrase, string button, CancellationToken token)
    {
        using (Actions.Highlight(await Actions.FindTaggedAsync("OutfitCharacter", token)))
            await Actions.AskForTapAsync(Phrase(phrase), button, token);
    }
}
