/*
 * Walks each action through a player's build and a development build and looks at what is left of
 * the marked object. The expected values apply to the player's build; in development the object
 * must stay there and active whatever the action.
 */
using Engine;
using SVCore;

namespace Framework.Tests.Settings;

public sealed class OnlyInDevBuildTests : FrameworkTest
{
    [Theory]
    [InlineData(OnlyInDevBuild.Action.DoNothing, true, true)]
    [InlineData(OnlyInDevBuild.Action.Destroy, false, false)]
    [InlineData(OnlyInDevBuild.Action.DestroyImmediate, false, false)]
    [InlineData(OnlyInDevBuild.Action.Deactivate, true, false)]
    public void What_developers_put_into_a_scene_stays_away_from_players(OnlyInDevBuild.Action action, bool isThere, bool isActive)
    {
        foreach (var isDevelopment in (bool[])[false, true])
        {
            App.IsDevelopment = isDevelopment;
            var scene = new SceneObject("Scene");
            var marked = new SceneObject("Marked", scene.Transform);
            // Inactive while the component is added, so that the action is set before the object
            // comes to life.
            marked.SetActive(false);
            marked.Add<OnlyInDevBuild>().ActionOnProd = action;
            marked.SetActive(true);
            App.IsDevelopment = false;
            Assert.Equal(isThere || isDevelopment, scene.Find("Marked") != null);
            Assert.Equal(isActive || isDevelopment, !marked.IsDestroyed && marked.ActiveSelf);
        }
    }
}
