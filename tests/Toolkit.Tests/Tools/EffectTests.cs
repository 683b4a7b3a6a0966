/*
 * Tries three helpers on live engine objects: a group that writes shader values to renderers, a
 * switch of particle systems to unscaled time, and a layout rebuild on demand. The shader group
 * does its work during GameLoop.Tick, whereas the other two must take effect within the call.
 */
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class EffectTests : ToolkitTest
{
    [Fact]
    public void Values_reach_the_renderers_once_each_time_the_group_is_enabled()
    {
        var template = new SceneObject("Lamp");
        // Kept inactive while it is assembled, so the renderers field is filled before the group
        // goes live.
        template.SetActive(false);
        var renderer = template.Add<SpriteRenderer>();
        // The name of the child object, "_Glow", is also the shader property that the value is
        // written to.
        var parameter = new SceneObject("_Glow", template.Transform).Add<ShaderFloatParameter>();
        parameter.ParamValue = 0.5f;
        var group = template.Add<ShaderParametersGroup>();
        AuthoredField.Find(typeof(ShaderParametersGroup), "renderers")!.Set(group, new Renderer[] { renderer });
        template.SetActive(true);

        GameLoop.Tick(0.02);
        // The group switches itself off after writing. That is why the value 1 set next stays
        // unseen until Enabled is set again.
        Assert.Equal((0.5f, false), (renderer.GetFloat("_Glow"), group.Enabled));

        parameter.ParamValue = 1;
        GameLoop.Tick(0.02);
        Assert.Equal(0.5f, renderer.GetFloat("_Glow"));

        group.Enabled = true;
        GameLoop.Tick(0.02);
        Assert.Equal(1, renderer.GetFloat("_Glow"));
    }

    [Fact]
    public void Effects_can_play_on_while_the_game_stands_still()
    {
        ParticleSystem[] effects = [new SceneObject("A").Add<ParticleSystem>(), new SceneObject("B").Add<ParticleSystem>()];

        effects.SetUpdateMode(isIndependentUpdate: true);

        Assert.All(effects, effect => Assert.True(effect.Main.UseUnscaledTime));
    }

    [Fact]
    public void The_nearest_layout_can_be_had_at_once()
    {
        var list = (RectTransform)new SceneObject("List", null, typeof(RectTransform), typeof(VerticalLayout)).Transform;
        // The cast relies on a child of a RectTransform getting a RectTransform too. Row has no
        // layout of its own, so the rebuild has to find the one on List.
        var row = (RectTransform)new SceneObject("Row", list).Transform;
        new SceneObject("Plain").Transform.SetParentAndReset(row);
        row.AnchoredPosition = new Vector2(500, 500);

        row.RebuildNearestLayout();

        // No tick has run, so a changed X can only come from the rebuild itself.
        Assert.NotEqual(500, row.AnchoredPosition.X);
    }
}
