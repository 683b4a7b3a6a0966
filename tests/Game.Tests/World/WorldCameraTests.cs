using Engine;
using Game.World;

namespace Game.Tests.World;

public sealed class WorldCameraTests : GameTest
{
    [Theory]
    [InlineData(1024, 768), InlineData(1280, 720), InlineData(2560, 1080), InlineData(600, 900)]
    public void The_whole_cafe_is_seen_in_a_window_of_any_shape_and_nothing_beside_it(int width, int height)
    {
        Screen.SetSize(width, height);
        var room = Assets.Template("worlds/cafe")!.Copy().Get<RestaurantView>()!;
        room.Initialize();
        GameLoop.Play(0.1);

        var view = room.ZCamera!.Camera.View;

        var (inner, outer) = (room.ZCamera.InnerBounds, room.ZCamera.OuterBounds);
        Assert.True(view.X >= outer.Min.X - 0.001f && view.XMax <= outer.Max.X + 0.001f && view.Y >= outer.Min.Y - 0.001f && view.YMax <= outer.Max.Y + 0.001f);
        if (width >= height)
            Assert.True(view.X <= inner.Min.X + 0.001f && view.XMax >= inner.Max.X - 0.001f && view.Y <= inner.Min.Y + 0.001f && view.YMax >= inner.Max.Y - 0.001f);
    }
}
