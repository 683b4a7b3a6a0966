using System.Linq;
using Engine;
using Game.Config;
using Game.Models;
using Game.Startup;
using SVCore;

namespace Game.Tests.Shop;

/// <summary>The waiter has three colours of skin. His silk shirt fits only the first and the third one.</summary>
public sealed class OutfitTests : GameTest
{
    const AgentType Waiter = AgentType.Waiter;

    readonly OutfitSaveData _saved = new();
    readonly OutfitCatalog _catalog = new();
    readonly OutfitModel _outfits = new();

    public OutfitTests()
    {
        _catalog.SetItems([
            Skin("pale", 1, true), Skin("tan", 2, true), Skin("dark", 3, false),
            Piece("cotton", OutfitSlot.Shirt, true, "cotton-1", "cotton-2", "cotton-3"), Piece("silk", OutfitSlot.Shirt, false, "silk-1", "", "silk-3"),
            Piece("bald", OutfitSlot.Hair, true),
        ]);
        _outfits.Resolve(_saved, _catalog, new());
    }

    static OutfitItemConfigPacket Packet(string id, OutfitSlot slot, bool isDefault, params string[] skins) =>
        new() { id = id, slot = slot, isDefault = isDefault, skins = skins, iconRef = new(), priceConfig = new() };

    static OutfitColorItem Skin(string id, int color, bool isDefault) => new(Packet(id, OutfitSlot.Skin, isDefault, id, id, id), Waiter, color);

    static OutfitItem Piece(string id, OutfitSlot slot, bool isDefault, params string[] skins) => new(Packet(id, slot, isDefault, skins), Waiter);

    string Worn(OutfitSlot slot) => _outfits.GetEquippedItem(Waiter, slot)?.Id ?? "";

    void Equip(string id) => _outfits.Equip(_catalog.GetItem(id)!, Waiter);

    [Fact]
    public void Who_has_chosen_nothing_wears_the_usual_things()
    {
        Assert.Equal(("tan", "cotton", "bald", ""), (Worn(OutfitSlot.Skin), Worn(OutfitSlot.Shirt), Worn(OutfitSlot.Hair), Worn(OutfitSlot.Apron)));
        Assert.Equal((2, false), (_outfits.GetSkinColor(Waiter), _outfits.HasSkinColor(AgentType.Admin)));
        _saved.ResetToDefaults();
        Assert.Equal(("tan", "cotton"), (Worn(OutfitSlot.Skin), Worn(OutfitSlot.Shirt)));
    }

    [Fact]
    public void Another_skin_takes_off_what_does_not_fit_it_until_it_fits_again()
    {
        var changes = 0;
        _outfits.ObserveOutfitChanges(Waiter).Subscribe(_ => changes++);
        Equip("pale");
        Equip("silk");
        Assert.Equal("silk", Worn(OutfitSlot.Shirt));
        Equip("tan");
        Assert.Equal("cotton", Worn(OutfitSlot.Shirt));
        _outfits.SetPreview(_catalog.GetItem("silk")!, Waiter);
        Assert.Null(_outfits.GetPreviewItem(Waiter, OutfitSlot.Shirt));
        Equip("dark");
        Assert.Equal(("silk", "silk", 5), (Worn(OutfitSlot.Shirt), _outfits.GetPreviewItem(Waiter, OutfitSlot.Shirt)?.Id, changes));
    }

    [Fact]
    public void What_is_stored_is_worn_after_the_next_start_unless_it_is_gone_from_the_shop()
    {
        Equip("dark");
        Equip("silk");
        _outfits.StoreEquippedItems(Waiter);
        var later = new OutfitModel();
        later.Resolve(_saved, _catalog, new());
        Assert.Equal((3, "silk"), (later.GetSkinColor(Waiter), later.GetEquippedItem(Waiter, OutfitSlot.Shirt)?.Id));

        var poorer = new OutfitCatalog();
        poorer.SetItems([.. _catalog.AllItems.Where(item => item.Id != "silk")]);
        var evenLater = new OutfitModel();
        evenLater.Resolve(_saved, poorer, new());
        Assert.Equal((3, "cotton"), (evenLater.GetSkinColor(Waiter), evenLater.GetEquippedItem(Waiter, OutfitSlot.Shirt)?.Id));
    }

    [Fact]
    public void A_piece_is_owned_once()
    {
        var silk = _catalog.GetItem("silk")!;
        Assert.False(_outfits.IsAvailable(silk, Waiter));
        _outfits.AddOwnedItem(silk, Waiter);
        _outfits.AddOwnedItem(silk, Waiter);
        Assert.Equal("silk", Assert.Single(_saved.WaiterOwned));
        Assert.True(_outfits.IsAvailable(silk, Waiter) && _outfits.IsAvailable(_catalog.GetItem("cotton")!, Waiter));
    }

    [Fact]
    public void The_staff_has_a_drawing_of_everything_that_it_can_wear()
    {
        GameProgram.StartWithoutLessons();
        GameLoop.Play(1);
        foreach (var (character, figure) in ((AgentType, string)[])[(Waiter, "waiter"), (AgentType.Admin, "administrator")])
        {
            var (outfits, data) = (CoreHub.Models.Get<OutfitModel>(), Assets.Load<FigureData>("skeletons/" + figure)!);
            Assert.True(outfits.HasSkinColor(character));
            var missing = outfits.GetCatalog(character).AllItems.SelectMany(static item => item.Skins ?? []).Where(name => name != "" && data.FindSkin(name) == null);
            Assert.Empty(missing);
        }
        Assert.Empty(Errors);
    }
}
