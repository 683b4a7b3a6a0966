using Engine;
using Game.Tests;

namespace DevTools.Tests;

public sealed class ContentTests : GameTest
{
    [Fact]
    public void Whatever_content_names_is_there()
    {
        Assert.Empty(Assets.CheckAll());
        Assert.Empty(SpriteLibrary.CheckAll());
    }
}
