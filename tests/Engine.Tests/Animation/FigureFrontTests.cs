using System.IO;

namespace Engine.Tests.Drawing;

public sealed class FigureFrontTests : DrawingTest
{
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    readonly string _former = DataFolders.Content;

    public FigureFrontTests()
    {
        DataFolders.Content = _folder;
        Directory.CreateDirectory(Path.Combine(_folder, "art"));
        Directory.CreateDirectory(Path.Combine(_folder, "skeletons"));
        File.WriteAllText(Path.Combine(_folder, "art/guest.svg"), """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 600" data-pivot="300 300">
              <g id="body"><g id="torso" data-parent="hips" data-pivot="300 300"><path d="M100 100H500V500H100Z" fill="#FF0000"/></g></g>
              <g id="arm"><g id="hand" data-parent="torso" data-pivot="300 300"><path d="M250 250H350V350H250Z" fill="#0000FF"/></g></g>
            </svg>
            """);
        File.WriteAllText(Path.Combine(_folder, "skeletons/guest.xml"), """
            <Figure art="guest">
              <Animation name="stand" length="1"><Pose at="0" torso="0"/></Animation>
              <Animation name="sit" length="1"><Pose at="0" apart="arm"/></Animation>
            </Figure>
            """);
        Assets.Forget();
    }

    public override void Dispose()
    {
        base.Dispose();
        DataFolders.Content = _former;
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void An_arm_lies_on_the_table_that_hides_the_body_while_its_owner_sits()
    {
        var guest = new SceneObject("Guest").Add<FigureRenderer>();
        guest.Data = Assets.Load<FigureData>("skeletons/guest");
        guest.Transform.Position = new(0, 0, 1);
        Square(Color.Green, new(0, 0, 0.5f), 3);
        var front = new SceneObject("Arm", guest.Transform).Add<FigureFront>();
        front.Transform.Position = Vector3.Zero;

        void Play(string animation)
        {
            guest.Tracks!.Set(0, animation, loop: true).Mix = 0;
            GameLoop.Tick(0.1);
        }

        Play("stand");
        Assert.Equal("00FF00", ColorAt(0, 0));
        Play("sit");
        Assert.Equal(("0000FF", "00FF00", "FF0000"), (ColorAt(0, 0), ColorAt(1, 0), ColorAt(1.8f, 0)));
        front.SceneObject.SetActive(false);
        Assert.Equal("00FF00", ColorAt(0, 0));
        Assert.Empty(Errors);
    }
}
