using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

/// <summary>Shows what goes on two cups of cocoa, one topping at a time.</summary>
[LevelTutorial("marshmallow-6", "6-26", LevelTutorialTrigger.Menu)]
public sealed class Marshmallow6Tutorial() : FirstOrderTutorial(ItemCode.Drink4, Cheese6Tutorial.TableId)
{
    protected override async Task ServeAsync(Client guest, CancellationToken token)
    {
        var marshmallows = Actions.FindMachinePlacement(EquipmentType.Ingredient3Machine);
        var cookies = Actions.FindMachinePlacement(EquipmentType.Ingredient2Machine);
        await Actions.FillHandsAsync(ItemCode.Drink1, token);
        using var light = Actions.Highlight(await Actions.FindHandsAsync(token));
        await Actions.AskToFetchAsync(Phrase(1), marshmallows, ItemCode.Drink3, token, lit: Actions.AtTable(guest));
        await Actions.AskToFetchAsync(Phrase(2), cookies, ItemCode.Drink2, token);
        await Actions.AskToFetchAsync(Phrase(3), marshmallows, ItemCode.Drink4, token);
        await Actions.AskToServeAsync(Phrase(4), guest, token);
    }
}
