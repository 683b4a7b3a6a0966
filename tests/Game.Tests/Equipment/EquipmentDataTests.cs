using Game.Models;
using Newtonsoft.Json;

namespace Game.Tests.Equipment;

public sealed class EquipmentDataTests : GameTest
{
    static readonly DateTime _noon = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    [Fact]
    public void What_was_made_of_the_equipment_comes_back_from_the_disk()
    {
        var upgrade = new EnhancementUpgradeState(2, 1, DeliveryState.InProgress, _noon, _noon.AddMinutes(10), TimeSpan.FromMinutes(5));
        var (saved, loaded) = (new EquipmentData(), new EquipmentData());
        saved.SetEnhancementState("oven", upgrade);
        saved.SetTableState("window", new(true, _noon));
        var text = JsonConvert.SerializeObject(saved);
        Assert.Contains("""{"enhancements":{"oven":{"level":2,"sLevel":1,"dState":1,"pTime":""", text);
        Assert.Contains("\"tables\":{\"window\":{\"isLocked\":true,\"nLockTime\":", text);

        var (window, oven) = (loaded.ObserveTableState("window"), loaded.ObserveEnhancementState("oven"));
        Assert.Equal((default, EnhancementUpgradeState.Default), (window.Value, oven.Value));
        JsonConvert.PopulateObject(text, loaded);
        Assert.Equal((new(true, _noon), upgrade), (window.Value, oven.Value));
        loaded.ResetToDefaults();
        Assert.False(window.Value.IsLocked);
    }

    [Fact]
    public void A_delivery_arrives_earlier_when_it_is_hurried()
    {
        var bought = EnhancementUpgradeState.Default with { DeliveryState = DeliveryState.InProgress, Start = _noon, End = _noon.AddMinutes(10) };
        Assert.Equal(_noon.AddMinutes(5), bought.SpeedUp(TimeSpan.FromMinutes(5)).DeliveryEnd);
        Assert.Equal(_noon.AddMinutes(1), bought.Skip(_noon.AddMinutes(1)).DeliveryEnd);
        Assert.Equal(EnhancementUpgradeState.Default with { Level = 1 }, bought.Complete());
    }
}
