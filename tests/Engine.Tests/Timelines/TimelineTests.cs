/*
 * Runs a timeline from a template with one moving track and one signal track, and checks where the
 * actor stands and what was called after known stretches of time. The track, clip and listener
 * types declared here are named as elements in that template. A clip hands its target to the mixer
 * as its behaviour, and the mixer writes the actor's position from it.
 */
using System.Xml.Linq;

namespace Engine.Tests;

[Authored]
public sealed class TestMoveTrack : TimelineTrack
{
    protected internal override Type BoundType => typeof(Transform);

    protected internal override TimelineMixer CreateMixer(int inputCount) => new Mixer();

    sealed class Mixer : TimelineMixer
    {
        public override void Process(EngineObject? bound, ReadOnlySpan<TimelineInput> inputs)
        {
            // An input without weight writes nothing, so the actor stays where the clip last put
            // it.
            foreach (var input in inputs)
                if (input.Weight > 0)
                    ((Transform)bound!).LocalPosition = new((float)input.Behaviour * input.Phase, 0, 0);
        }
    }
}

[Authored]
public sealed class TestMoveClip : TimelineClip
{
    /// <summary>
    /// Filled from the attribute "to" and boxed by CreateBehaviour; the mixer unboxes it as float,
    /// so both must keep the same type.
    /// </summary>
    public float To;

    protected internal override object CreateBehaviour() => To;
}

public sealed class TestListener : Behaviour
{
    public int Calls { get; private set; }

    public void Hear() => Calls++;
}

public sealed class TimelineTests : EngineTest
{
    [Fact]
    public void Clips_act_in_their_time_and_arrive_exactly_even_in_long_frames()
    {
        var template = TemplateReader.Read(XElement.Parse("""
            <Object><Object name="Actor"/><TestListener/>
              <TimelineDirector playOnStart="true"><Tracks>
                <TestMoveTrack binding="Actor"><Clips>
                  <TestMoveClip start="0.5" duration="1" to="4"/>
                </Clips></TestMoveTrack>
                <SignalTrack binding="."><Clips><SignalClip start="2" method="Hear"/></Clips></SignalTrack>
              </Tracks></TimelineDirector>
            </Object>
            """), new ContentReader("templates/scene"));
        var scene = template.Copy();
        var (actor, director) = (scene.Find("Actor")!.Transform, scene.Get<TimelineDirector>()!);
        var completed = 0;
        director.Completed += () => completed++;

        // At 1 s the clip is half done, which gives 4 * 0.5 = 2. Frames of 0.3 s then step over
        // its end at 1.5, yet the position must be exactly 4. The signal at 2 s also falls between
        // frames and must be heard once.
        GameLoop.Play(1, 0.1);
        Assert.Equal(2, actor.LocalPosition.X, 3);
        GameLoop.Play(0.9, 0.3);
        Assert.Equal(4, actor.LocalPosition.X);
        GameLoop.Play(0.6, 0.3);
        Assert.Equal((1, false), (completed, director.IsPlaying));
        Assert.Empty(Errors);
        Assert.Equal(1, scene.Get<TestListener>()!.Calls);
    }
}
