namespace Game.Events;

/// <summary>The names of features in the calendar.</summary>
public static class CalendarFeatureNames
{
    public const string DailyRewards = "DailyRewards";
    public const string EndlessTreasure = "EndlessTreasure";
    public const string EndlessTreasureSnake = "EndlessTreasureSnake";
    public const string InventoryDrop = "InventoryDrop";
    public const string NoAdsOffer = "NoAdsOffer";
    public const string Outfit = "Outfit";
    public const string Battlepass = "Battlepass";
    public const string RateApp = "RateApp";
    public const string InterstitialAds = "InterstitialAds";
    public const string WinStreak = "WinStreak";
    public const string PiggyBank = "PiggyBank";

    /// <summary>The like hunt that collects this. Empty for what is not collected.</summary>
    public static string Collectable(CompetitiveEventKind kind) => kind switch
    {
        CompetitiveEventKind.Likes => "CollectableLikes",
        CompetitiveEventKind.Plates => "CollectablePlates",
        _ => "",
    };
}
