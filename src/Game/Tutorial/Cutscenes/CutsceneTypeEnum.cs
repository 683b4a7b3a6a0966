namespace Game.Tutorial;

public enum CutsceneTypeEnum
{
    None = 0,

    /// <summary>The first key comes by post.</summary>
    Intro = 1,

    /// <summary>The café runs by itself, and another key comes.</summary>
    CompleteTutorial = 2,
}
