namespace Lanternloft.Tests.Foundation;

/// <summary>The classes here are injected by generated code, except where their name says reflection.</summary>
public sealed partial class InjectionTests
{
    const BindId Title = (BindId)0x9000_0005;

    readonly DiContainer _di;

    public InjectionTests()
    {
        var scheme = new InstallScheme();
        scheme.Bind("plain");
        scheme.Bind("title", Title);
        scheme.Bind(new List<string>());
        scheme.Bind<Uri>(instance: null);
        _di = scheme.Build(null, out _);
    }

    internal sealed partial class Card([Inject(Title)] string heading, [InjectOptional] Version? version)
    {
        [Inject] string _plain;
        [Inject(Title)] string _title;
        [InjectOptional] Version _version = new(1, 0);

        public string Seen { get; private set; } = "";

        void DI_Constructor(DiContainer di, [InjectOptional(Title)] string? title) =>
            Seen = $"{heading} {version} {_plain} {_title} {_version} {title} {di.Parent is null}";
    }

    internal abstract partial class Panel<T>
    {
        [Inject] protected List<T> Steps;

        protected abstract T Caption { get; }

        void DI_Constructor() => Steps.Add(Caption);
    }

    internal abstract class Popup : Panel<string>;

    internal sealed partial class Dialog : Popup
    {
        [Inject(Title)] string _title;

        public Dialog() { }

        protected override string Caption => _title;

        void DI_Constructor(string plain) => Steps.Add(plain);
    }

    internal sealed class OnlyAskedFor;

    internal sealed record Lamp([InjectOptional] float Glow = 0.5f, [InjectOptional] Dir Side = Dir.T);

    sealed record LampByReflection([InjectOptional] float Glow = 0.5f, [InjectOptional] Dir Side = Dir.T);

    sealed class ByReflection : IInjectable
    {
        [Inject(Title)] readonly string _title = "";
        [InjectOptional] readonly Version _version = new(1, 0);

        ByReflection() => Seen = "wrong constructor";

        [InjectConstructor]
        public ByReflection(string plain) => Seen = plain;

        public string Seen { get; private set; }

        public void DI_Constructor([InjectOptional] Uri? link) => Seen += $" {_title} {_version}{link}";
    }

    sealed class NeedsNullByReflection(string text, Uri link) : Tuple<string, Uri>(text, link);

    [Fact]
    public void Constructor_fields_and_the_last_step_get_what_their_marks_ask_for() =>
        Assert.Equal("title  plain title 1.0 title True", _di.Instantiate<Card>().Seen);

    [Fact]
    public void Arguments_come_first_but_not_for_a_request_with_an_id() =>
        Assert.Equal("title 2.0 given title 2.0 title True", _di.Instantiate<Card>(new("given", new Version(2, 0))).Seen);

    [Fact]
    public void An_optional_parameter_keeps_its_declared_default()
    {
        Assert.Equal(new Lamp(), _di.Instantiate<Lamp>());
        Assert.Equal(new LampByReflection(), _di.Instantiate<LampByReflection>());
    }

    [Fact]
    public void A_base_class_is_constructed_first_and_finds_the_fields_of_the_derived_one_filled()
    {
        _di.Inject(new Dialog());

        Assert.Equal(["title", "plain"], _di.Resolve<List<string>>());
    }

    [Theory]
    [InlineData(typeof(Card), true)]
    [InlineData(typeof(Dialog), true)]
    [InlineData(typeof(OnlyAskedFor), true)]
    [InlineData(typeof(ByReflection), false)]
    public void The_table_has_marked_and_named_classes_that_it_can_reach(Type type, bool hasRow)
    {
        _di.Instantiate<OnlyAskedFor>();

        Assert.Equal(hasRow, Constructor.Hook!.TryCreateInstance(type, _di, default, out _));
    }

    [Fact]
    public void Reflection_follows_the_same_marks_but_takes_arguments_whatever_the_id()
    {
        Assert.Equal("plain title 1.0", _di.Instantiate<ByReflection>().Seen);
        Assert.Equal("given given 1.0", _di.Instantiate<ByReflection>(new("given")).Seen);
    }

    [Theory]
    [InlineData(typeof(NeedsNullByReflection), "Failed to Resolve Param: paramSpec=(Uri, 0, False), paramIndex=1")]
    [InlineData(typeof(IDisposable), "no constructor found")]
    [InlineData(typeof(Version), "There are multiple constructors")]
    public void Reflection_says_why_it_cannot_construct(Type type, string reason) =>
        Assert.Contains(reason, Assert.ThrowsAny<Exception>(() => _di.Instantiate(type)).Message);
}
