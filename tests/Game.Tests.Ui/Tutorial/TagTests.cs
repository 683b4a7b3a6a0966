using Engine;
using Game.Tutorial;

namespace Game.Tests.Tutorial;

public sealed class TagTests : GameTest
{
    [Fact]
    public void A_name_leads_to_who_told_it_first_and_is_still_there()
    {
        var (first, second) = (new SceneObject("first"), new SceneObject("second"));
        ContextedTags.Register("Shop", first);
        ContextedTags.Register("Shop", first);
        ContextedTags.Register("Shop", second);
        ContextedTags.Register("", second);
        Assert.Equal([first, second], ContextedTags.Find("Shop"));
        ContextedTags.Unregister("Shop", first);
        Assert.Same(second, ContextedTags.FindFirst("Shop"));
        ContextedTags.Unregister("Shop", second);
        Assert.Null(ContextedTags.FindFirst("Shop"));
        Assert.Empty(ContextedTags.Find(""));
    }
}
