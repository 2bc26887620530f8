namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class ParticleTests : IDisposable
{
    readonly Stage _stage = new(100, 100);

    [Theory]
    [InlineData(125, 0, false, 500, 50)]
    [InlineData(125, 0, false, 20, 20)]
    [InlineData(0, 7, false, 500, 7)]
    [InlineData(0, 7, true, 500, 21)]
    public void A_second_of_short_runs_bears_what_rate_and_bursts_say(float rate, int burst, bool loops, int most, int born)
    {
        ParticleSystem system = Add(it =>
        {
            (it.Duration, it.StartLifetime, it.Rate, it.Looping, it.MaxParticles) = (0.4f, 5, rate, loops, most);
            it.Bursts = [new() { Count = burst }];
        });

        _stage.Pass(seconds: 1);

        Assert.Equal(born, system.Particles.Length);
    }

    [Fact]
    public void A_stopped_family_lets_its_particles_finish_and_then_goes()
    {
        ParticleSystem parent = Add(it => it.DestroyWhenDone = true);
        Add(it => (it.Looping, it.Rate) = (true, 60), parent.Node);
        _stage.Pass(seconds: 2);

        parent.Stop();
        _stage.Pass(seconds: 0.9);
        Assert.Equal((false, true), (parent.IsAlive(children: false), parent.IsAlive(children: true)));

        _stage.Pass(seconds: 0.2);
        Assert.True(parent.IsDestroyed);
    }

    [Fact]
    public void Simulating_repeats_with_a_seed_and_holds_still_until_played()
    {
        ParticleSystem system = Add(it => (it.Seed, it.Rate, it.StartSpeed, it.Looping) = (3, 10, new Between(1, 4), true));
        system.Simulate(0.75f);
        Particle[] first = system.Particles.ToArray();

        system.Simulate(0.75f);
        _stage.Step(5);
        Assert.Equal(7, first.Length);
        Assert.Equal(first, system.Particles.ToArray());

        system.Play();
        _stage.Step();
        Assert.NotEqual(first[0].Position, system.Particles[0].Position);
    }

    [Fact]
    public void Writing_the_rest_of_the_particles_ends_the_first()
    {
        ParticleSystem system = Add(_ => { });
        foreach (int x in new[] { 1, 2, 3 }) system.Emit(new Vector2(x, 0), rotation: 0, size: 1);

        system.Write(system.Particles[1..]);

        Assert.Equal([2, 3], system.Particles.ToArray().Select(particle => particle.Position.X));
    }

    [Theory]
    [InlineData(ParticleSpace.Own, 80)]
    [InlineData(ParticleSpace.World, 50)]
    public void Particles_fall_down_the_world_and_follow_their_system_only_in_its_own_space(ParticleSpace space, int x)
    {
        new SceneObject("Camera").Add<Camera>();   // ten pixels a unit
        ParticleSystem system = Add(it => (it.Space, it.Gravity, it.StartLifetime) = (space, 3, 5));
        (system.Node.LocalEuler, system.Node.LocalScale) = (new Vector3(0, 0, 90), new Vector3(2));
        system.StartColor = new Color(1, 0, 0);
        system.SceneObject.Add<ParticleRenderer>();

        system.Emit(1);
        system.Node.Position = new Vector3(3, 0, 0);
        _stage.Pass(seconds: 1);

        Screenshot picture = _stage.Look();
        Assert.Equal(new Color32(255, 0, 0), picture[x + 8, 20]);
        Assert.Equal(new Color32(0, 0, 0), picture[x + 12, 20]);
    }

    public void Dispose() => _stage.Dispose();

    static ParticleSystem Add(Action<ParticleSystem> prepare, Node? parent = null) => new SceneObject("Fx", parent).Add(prepare);
}
