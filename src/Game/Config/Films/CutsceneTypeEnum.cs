namespace Game.Config;

public enum CutsceneTypeEnum
{
    None = 0,

    /// <summary>The first key comes by post.</summary>
    Intro = 1,

    /// <summary>The café runs by itself, and another key comes.</summary>
    CompleteTutorial = 2,

    // The others open the restaurant of their name.
    NightCity = 3,
    ItalianPizzeria = 4,
    Bakery = 5,
    Asian = 6,
    WinterResort = 7,
    Tropical = 8,
}
