namespace Engine.Tests.Drawing;

public class ParticleTests : EngineTest
{
    static ParticleSystem Make(Transform? parent = null)
    {
        var system = new SceneObject("Particles", parent).Add<ParticleSystem>();
        system.Emission.Rate = 0;
        return system;
    }

    [Fact]
    public void Rate_and_bursts_add_up_over_a_turn_and_begin_anew()
    {
        var system = Make();
        (system.Main.Duration, system.Main.StartLifetime) = (1, new(100));
        system.Emission.Rate = 10;
        system.Emission.Bursts.Add(new() { Time = 0.5f, Count = 5, Cycles = 3, Interval = 0.1f });
        GameLoop.Play(0.95);
        Assert.InRange(system.ParticleCount, 24, 25);
        GameLoop.Play(1);
        Assert.InRange(system.ParticleCount, 49, 50);
    }

    [Fact]
    public void Stopping_lets_the_living_finish_also_below()
    {
        var parent = Make();
        var child = Make(parent.Transform);
        child.Main.StartLifetime = new(0.5f);
        parent.Play();
        child.Emit(3);
        parent.Stop();
        Assert.True(parent.IsRunning());
        Assert.False(parent.IsRunning(withChildren: false));
        GameLoop.Play(0.6);
        Assert.Equal(0, child.ParticleCount);
        Assert.False(parent.IsRunning());
    }

    [Fact]
    public void Nobody_waits_for_the_end_of_what_was_played_while_it_was_hidden()
    {
        var system = Make();
        system.SceneObject.SetActive(false);
        system.Play();
        Assert.False(system.IsRunning());
        system.SceneObject.SetActive(true);
        Assert.True(system.IsRunning());
    }

    [Fact]
    public void Code_can_steer_every_particle()
    {
        var system = Make();
        (system.Main.StartSpeed, system.Main.StartLifetime) = (Vector2.Zero, new(1));
        system.Emit(4);
        Span<Particle> particles = new Particle[10];
        var count = system.GetParticles(particles);
        for (var i = 0; i < count; i++)
            particles[i].Position = new(i, 7);
        particles[0].RemainingLifetime = 0.01f;
        system.SetParticles(particles[..count]);
        GameLoop.Tick(0.1);
        Assert.Equal(3, system.GetParticles(particles));
        Assert.Equal(new(1, 7), particles[0].Position);
        Assert.Equal(0.1f, particles[0].Age, 3);
    }

    [Fact]
    public void Particles_in_the_world_stay_behind_and_run_on_their_clock()
    {
        var system = Make();
        (system.Main.InWorldSpace, system.Main.UseUnscaledTime, system.Main.StartSpeed) = (true, true, new(1));
        system.Shape.Kind = ParticleShapeKind.Point;
        system.Emit(1);
        system.Transform.Position = new(50, 0, 0);
        Time.Scale = 0;
        GameLoop.Play(0.5);
        Span<Particle> particles = new Particle[1];
        system.GetParticles(particles);
        Assert.Equal(0, particles[0].Position.X, 3);
        Assert.Equal(0.5f, particles[0].Position.Y, 2);
    }

    [Fact]
    public void There_are_never_more_than_allowed()
    {
        var system = Make();
        system.Main.MostParticles = 20;
        system.Emit(50);
        Assert.Equal(20, system.ParticleCount);
    }
}
