using Lanternloft.Trials;

namespace Lanternloft.Tests.Foundation;

public sealed class ContainerTests
{
    const BindId Spare = (BindId)7;

    readonly InstallScheme _scheme = new(capacity: 1);

    internal sealed class Oil;

    internal sealed class Lamp(Oil oil)
    {
        public Oil Oil => oil;
    }

    internal sealed record Hen(Egg Egg);

    internal sealed record Egg(Hen Hen);

    [Fact]
    public void Ids_tell_bindings_of_one_type_apart_and_each_is_built_once()
    {
        _scheme.Bind<Oil>();
        _scheme.Bind<Oil>(Spare);
        DiContainer di = _scheme.Build(null, out _);

        Assert.Same(di.Resolve<Oil>(), di.Resolve<Oil>());
        Assert.NotSame(di.Resolve<Oil>(), di.Resolve<Oil>(Spare));
        Assert.NotSame(di.Resolve<Oil>(), di.Instantiate<Oil>());
    }

    [Fact]
    public void A_child_hides_its_parents_binding_but_lends_the_parent_nothing()
    {
        _scheme.Bind<Oil>();
        _scheme.Bind<Lamp>();
        DiContainer parent = _scheme.Build(null, out _);
        var childScheme = new InstallScheme();
        childScheme.Bind(new Oil());
        DiContainer child = childScheme.Build(parent, out _);

        Assert.NotSame(parent.Resolve<Oil>(), child.Resolve<Oil>());
        Assert.Same(parent.Resolve<Oil>(), child.Resolve<Lamp>().Oil);
        Assert.Same(child, child.Resolve<DiContainer>());
    }

    [Fact]
    public void A_bound_null_is_found_and_a_missing_binding_is_named()
    {
        _scheme.Bind<Oil>(instance: null);
        _scheme.Bind<Lamp>(Spare);
        DiContainer di = _scheme.Build(null, out _);

        Assert.True(di.TryResolve(out Oil? oil));
        Assert.Null(oil);
        Assert.False(di.TryResolve(out Lamp? _));
        Assert.Null(di.Resolve(new InjectSpec(typeof(Lamp), Optional: true)));
        Assert.Equal("Failed to Resolve: Oil:7", ErrorOf(() => di.Resolve<Oil>(Spare)));
        Assert.EndsWith("Lamp:0, bindings=[I:Oil, T:Lamp:7]", ErrorOf(() => di.Resolve(new InjectSpec(typeof(Lamp)))));
        Assert.Equal($"Failed to Resolve: {ulong.MaxValue}", ErrorOf(() => di.Resolve(ulong.MaxValue)));
    }

    [Fact]
    public void A_failed_build_keeps_its_provider_and_arguments_for_the_next_try()
    {
        var oil = new Oil();
        int tries = 0;
        _scheme.Bind<Lamp>(
            provider: (_, _, given) => ++tries == 1 ? throw new IOException() : new Lamp(given.Get<Oil>()), arguments: new(oil));
        DiContainer di = _scheme.Build(null, out _);

        Assert.Throws<IOException>(() => di.Resolve<Lamp>());
        Assert.Same(oil, di.Resolve<Lamp>().Oil);
        di.Resolve<Lamp>();
        Assert.Equal(2, tries);
    }

    [Fact]
    public void Mistakes_of_an_installer_are_errors_that_name_the_service()
    {
        _scheme.Bind<Hen>();
        _scheme.Bind<Egg>();
        Assert.Contains("Hen is already bound", ErrorOf(() => _scheme.Bind<Hen>()));
        Assert.Contains("Egg cannot be built", ErrorOf(() => _scheme.Build(null, out _).Resolve<Egg>()));

        _scheme.Bind<Oil>(tickable: true);
        Assert.Contains("Oil is bound with a flag", ErrorOf(() => _scheme.Build(null, out _)));
    }

    [Fact]
    public void Later_bindings_show_at_the_next_update_and_built_objects_stay()
    {
        _scheme.Bind<Oil>();
        DiContainer di = _scheme.Start(null);
        _scheme.Update(di);
        Oil oil = di.Resolve<Oil>();

        _scheme.BindProvider(from => new Lamp(from.Resolve<Oil>()));
        Assert.False(di.TryResolve(out Lamp? _));
        _scheme.Update(di);
        Assert.Same(oil, di.Resolve<Lamp>().Oil);
    }

    [Fact]
    public void Arguments_match_by_type_in_order_and_are_four_at_most()
    {
        ArgumentArray arguments = new ArgumentArray(null) + "first" + "second";

        Assert.Equal("first", arguments.Get<IComparable>());
        Assert.Null(arguments[3]);
        Assert.Equal("Oil", Assert.Throws<KeyNotFoundException>(arguments.Get<Oil>).Message);
        Assert.Equal(4, (arguments + 4).Get<int>());
        Assert.Throws<ArgumentOutOfRangeException>(() => arguments + 4 + 5);
    }

    [Fact]
    public void Resolving_a_built_service_allocates_nothing()
    {
        _scheme.Bind<Oil>();
        _scheme.Bind<Oil>(Spare);
        var dp = new DependencyProvider(new InstallScheme().Build(_scheme.Build(null, out _), out _), new("argument"));

        Assert.Equal(0, Allocations.Of(() => _ = (dp.Resolve<Oil>(), dp.Resolve<Oil>(Spare), dp.TryResolve(out Lamp? _))));
    }

    static string ErrorOf(Action call) => Assert.Throws<InvalidOperationException>(call).Message;
}
