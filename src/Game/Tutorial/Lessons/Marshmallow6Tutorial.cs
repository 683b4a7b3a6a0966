using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;

namespace Game.Tutorial;

/// <summary>Two cups of cocoa, and what goes on each of them, one topping at a time.</summary>
[LevelTutorial("marshmallow-6", "6-26", LevelTutorialTrigger.Menu)]
public sealed class Marshmallow6Tutorial() : FirstOrderTutorial(ItemCode.Drink4, Cheese6Tutorial.TableId)
{
    protected override async Task ServeAsync(Client guest, CancellationToken token)
    {
        var (marshmallows, cookies) = (Actions.FindMachinePlacement(EquipmentType.Ingredient3Machine), Actions.FindMachinePlacement(EquipmentType.Ingredient2Machine));
        await Actions.FillHandsAsync(ItemCode.Drink1, token);
        using var light = Actions.Highlight(await Actions.FindHandsAsync(token));
        await Actions.AskToFetchAsync(Phrase(1), marshmallows, ItemCode.Drink3, token, lit: Actions.AtTable(guest));
        await Actions.AskToFetchAsync(Phrase(2), cookies, ItemCode.Drink2, token);
        await Actions.AskToFetchAsync(Phrase(3), marshmallows, ItemCode.Drink4, token);
        await Actions.AskToServeAsync(Phrase(4), guest, token);
    }
}
