using Engine;

namespace Game.Tests;

public sealed class ContentTests : GameTest, IDisposable
{
    public ContentTests() => DataFolders.HasDeveloperContent = false;

    public void Dispose()
    {
        DataFolders.HasDeveloperContent = true;
        GameLoop.Reset();
    }

    [Fact]
    public void What_players_get_names_nothing_that_only_developers_have()
    {
        Assert.Empty(Assets.CheckAll());
        Assert.Empty(SpriteLibrary.CheckAll());
    }
}
