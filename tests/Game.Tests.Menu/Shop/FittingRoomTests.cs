using System.Linq;
using Engine;
using Game.Config;
using Game.Models;
using Game.Shop;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Shop;

/// <summary>The window in which the player dresses his staff.</summary>
public sealed class FittingRoomTests : StartedGameTest
{
    const AgentType Waiter = AgentType.Waiter;

    static OutfitModel Outfits => CoreHub.Models.Get<OutfitModel>();

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    static UICharacterOutfitContext Room => Window<UICharacterOutfitContext>();

    public FittingRoomTests()
    {
        Window<UIMainMenuContext>().OpenCharacterOutfit();
        WaitFor<CharacterOutfitState>();
        GameLoop.Play(0.5);
    }

    /// <summary>A piece of clothing as it hangs on the rail.</summary>
    static UICharacterOutfitContext.ClothesElement Find(string id) => Room.ShownItems.Single(element => element.Item!.Id == id);

    static string? Worn(OutfitSlot slot, AgentType character = Waiter) => Outfits.GetEquippedItem(character, slot)?.Id;

    static string? Seen(OutfitSlot slot) => Window<OutfitShopContext>().GetPreviewOrEquippedItemInSlot(Waiter, slot)?.Id;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_bought_is_worn_at_once_and_still_after_the_window_has_closed(bool withTheGame)
    {
        Purse.SetBalance(CurrencyTypeEnum.Soft, 400, GenericOperationSource.Unknown);
        Assert.Equal(UICharacterOutfitContext.OutfitItemStateEnum.BuyForCurrency, Find("waiter-shirt-2").State);
        Find("waiter-shirt-2").ClickButton();
        GameLoop.Play(0.5);
        Assert.Equal(("waiter-shirt-2", 90), (Worn(OutfitSlot.Shirt), Purse.GetBalance(CurrencyTypeEnum.Soft)));
        Assert.Equal(UICharacterOutfitContext.OutfitItemStateEnum.Equipped, Find("waiter-shirt-2").State);

        var record = CoreHub.ContextManager.Get<StorageContext>().Get<OutfitSaveData>();
        if (withTheGame)
        {
            App.Quit();
        }
        else
        {
            Press(Key.Escape);
            WaitFor<MainMenuState>();
        }
        Assert.Equal("waiter-shirt-2", record.WaiterEquipped[OutfitSlot.Shirt]);
        Assert.Contains("waiter-shirt-2", record.WaiterOwned);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_cannot_pay_is_led_to_the_shop_and_gets_nothing()
    {
        Purse.SetBalance(CurrencyTypeEnum.Soft, 309, GenericOperationSource.Unknown);
        Find("waiter-shirt-2").ClickButton();
        WaitFor<InAppShopState>();
        Assert.Equal(("waiter-shirt-1", 309), (Worn(OutfitSlot.Shirt), Purse.GetBalance(CurrencyTypeEnum.Soft)));
        GameLoop.Play(0.5);
        Press(Key.Escape);   // closes the bubble that says what he lacks
        Press(Key.Escape);
        WaitFor<CharacterOutfitState>();
    }

    [Fact]
    public void What_is_only_tried_on_hangs_back_on_the_rail_when_the_player_looks_at_something_else()
    {
        Find("waiter-shirt-3").Select();
        Assert.Equal(("waiter-shirt-3", "waiter-shirt-1"), (Seen(OutfitSlot.Shirt), Worn(OutfitSlot.Shirt)));
        Room.ShownTabs.Single(tab => tab.Slot == OutfitSlot.Hair).ClickFromUI();
        GameLoop.Play(0.2);
        Assert.Equal("waiter-shirt-1", Seen(OutfitSlot.Shirt));
        Assert.Equal(48, Room.ShownItems.Count());
    }

    [Theory]
    [InlineData(Waiter)]
    [InlineData(AgentType.Admin)]
    public void Each_tab_has_a_picture_of_its_own_and_leads_to_clothes(AgentType character)
    {
        if (character != Waiter)
            Room.SwitchCharacter();
        GameLoop.Play(0.5);
        var tabs = Room.ShownTabs.ToArray();
        Assert.InRange(tabs.Length, 5, 12);
        var pictures = Array.ConvertAll(tabs, PictureIn);
        Assert.DoesNotContain(null, pictures);
        Assert.Distinct(pictures);
        foreach (var tab in tabs)
        {
            Tap(PlaceOf(tab.LinkedSceneObject!.Transform), 0.6);
            Assert.InRange(Room.ShownItems.Count(), 2, 100);
            Assert.All(Room.ShownItems, item => Assert.Equal((tab.Slot, character), (item.Item!.Slot, item.Item.Character)));
            Assert.All(Room.ShownItems.Take(6), static item => Assert.NotNull(PictureIn(item)));
        }
    }

    /// <summary>The picture on a tab or on a piece of clothing, as the player sees it.</summary>
    static Sprite? PictureIn(Binding.BaseListElementData element) =>
        element.LinkedSceneObject!.GetAllInChildren<Image>(includeInactive: true).First(static image => image.Name == "Icon").Sprite;

    [Fact]
    public void He_shows_himself_in_new_clothes_and_then_stands_still()
    {
        GameLoop.Play(3);   // he has greeted
        var waiter = Room.GetInChildren<AgentUIAnimator>()!;
        Find("waiter-shirt-3").Select();
        GameLoop.Play(0.2);
        Assert.Equal("twirl", waiter.Skeleton.Tracks!.GetCurrent(0)?.Name);
        GameLoop.Play(2.2);
        Assert.Equal(("idle", "face-happy"), (waiter.Skeleton.Tracks.GetCurrent(0)?.Name, waiter.Skeleton.Tracks.GetCurrent(1)?.Name));
    }

    [Fact]
    public void Each_of_the_two_has_a_wardrobe_and_a_skin_of_his_own()
    {
        Room.SelectSkin3();
        Room.SwitchCharacter();
        GameLoop.Play(0.2);
        Assert.All(Room.ShownItems, element => Assert.Equal(AgentType.Admin, element.Item!.Character));
        Room.SelectSkin1();
        Assert.Equal((4, 2), (Outfits.GetSkinColor(Waiter), Outfits.GetSkinColor(AgentType.Admin)));
        Assert.DoesNotContain(Room.ShownTabs, tab => tab.Slot is OutfitSlot.Skin or OutfitSlot.Beard);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("Zoë", 'Щ', "ZoëЩ")]
    [InlineData("Zoë", '<', "Zoë")]
    [InlineData("Eighteen letters..", '!', "Eighteen letters..")]
    [InlineData("Eighteen letters..", 's', "Eighteen letters..s")]
    [InlineData("Nineteen letters...", 's', "Nineteen letters...")]
    public void Names_have_letters_of_all_languages_and_stay_short(string name, char typed, string now)
    {
        var caret = name.Length;
        Assert.Equal(now != name, Room.NameValidator.Validate(ref name, ref caret, typed) == typed);
        Assert.Equal((now, now.Length), (name, caret));
    }

    [Theory]
    [InlineData("\r\nZoë\nSchmidt", "ZoëSchmidt")]
    [InlineData("Eighteen letters..😀", "Eighteen letters..")]
    [InlineData("Letter after letter after letter", "Letter after letter")]
    [InlineData("字字字字字字字字字字字字字字字字字字字字 Zoë", "")]
    public void Of_a_pasted_text_a_name_takes_the_beginning(string pasted, string name)
    {
        Paste(pasted);
        Assert.Equal(name, CoreHub.Models.Get<PlayerModel>().PlayerName.Value);
    }

    static void Paste(string text)
    {
        var field = Room.GetInChildren<InputField>()!;
        field.BeginEditing();
        GameLoop.Play(0.1);
        TextInput.Clipboard = text;
        DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = Key.LeftControl });
        Press(Key.V);
        DeviceEvents.Add(new(DeviceEventKind.KeyUp) { Key = Key.LeftControl });
    }
}
