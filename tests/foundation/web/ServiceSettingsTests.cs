using Lanternloft.Desktop;

namespace Lanternloft.Tests.Foundation;

public sealed class ServiceSettingsTests
{
    [Fact]
    public void The_shipped_file_names_every_setting_and_connects_nothing()
    {
        string path = Path.Combine(AppContext.BaseDirectory, "settings.json");
        string text = File.ReadAllText(path);

        Assert.Equivalent(new ServiceSettings(), SettingsFile.Read(path), strict: true);
        Assert.All(
            typeof(ServiceSettings).GetProperties().Where(setting => !setting.GetMethod!.IsStatic),
            setting => Assert.Contains($"\"{setting.Name}\"", text, StringComparison.OrdinalIgnoreCase));
    }

    [Theory]
    [InlineData("https://cats.example/c", "https://cats.example/c/")]
    [InlineData("http://127.0.0.1:8470/c/", "http://127.0.0.1:8470/c/")]
    [InlineData("", null)]
    public void A_path_can_be_appended_to_the_address_of_a_server(string written, string? read) =>
        Assert.Equal(read, ServiceSettings.Parse($$"""{ "contentOrigin": "{{written}}" }""").ContentOrigin);

    [Fact]
    public void What_a_file_leaves_out_keeps_its_default()
    {
        var settings = ServiceSettings.Parse("{}");

        Assert.Equal(("ads.invalid", "control.invalid", 0), (settings.AdHost, settings.ControlHost, settings.AdUnits.Count));
    }

    [Theory]
    [InlineData("""{ "accountServer": "http://cats.example/" }""", "neither HTTPS nor")]
    [InlineData("""{ "supportPage": "file:///etc/passwd" }""", "neither HTTPS nor")]
    [InlineData("""{ "contentOrgin": null }""", "contentOrgin")]
    [InlineData("{", "LineNumber")]
    public void A_mistake_is_named(string text, string complaint) =>
        Assert.Contains(complaint, Assert.Throws<FormatException>(() => ServiceSettings.Parse(text)).Message);
}
