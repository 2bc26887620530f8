using System.Text.Json;
using System.Text.Json.Serialization;
using Lanternloft.Tests.Engine;
using Lanternloft.Tests.Foundation;

[assembly: PlainRecords<TestRecords>]

namespace Lanternloft.Tests.Engine;

public class PlainJsonTests
{
    [Fact]
    public void Only_fields_are_written_and_texts_stay_as_they_are()
    {
        var cat = new Cat { name = "나비 🐈 <\"a\"\\\n\u0001>", weight = 2.5f, day = DayOfWeek.Friday };
        cat.toys = [new Toy { liked = true }];

        Assert.Equal(
            """{"name":"나비 🐈 <\"a\"\\\n\u0001>","lives":9,"weight":2.5,"day":5,"toys":[{"kind":"","liked":true}]}""",
            PlainJson.Write(cat));
    }

    [Fact]
    public void Inherited_fields_come_first() =>
        Assert.Equal("""{"version":1,"text":"hi"}""", PlainJson.Write(new Letter { version = 1, text = "hi" }));

    [Fact]
    public void Unknown_keys_are_ignored_and_missing_ones_keep_their_defaults()
    {
        var cat = PlainJson.Read<Cat>("""{ "owner": {"a": [1]}, "name": "Miso", "Mood": 1 }""");

        Assert.Equal(("Miso", 9, 0), (cat.name, cat.lives, cat.Mood));
    }

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("<html>")]
    [InlineData("""{"lives": "many"}""")]
    [InlineData("""{"name": 4}""")]
    public void Malformed_text_throws(string json) => Assert.ThrowsAny<JsonException>(() => PlainJson.Read<Cat>(json));

    public sealed class Cat
    {
        public string? name;
        public int lives = 9;
        public float weight;
        public DayOfWeek day;
        public Toy[] toys = [];

        public int Mood { get; set; }
    }

    public class Message
    {
        public int version;
    }

    public sealed class Letter : Message
    {
        public string? text;
    }

    public struct Toy
    {
        public string? kind;
        public bool liked;
    }
}

[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(PlainJsonTests.Cat))]
[JsonSerializable(typeof(PlainJsonTests.Letter))]
[JsonSerializable(typeof(RequesterTests.Settings))]
sealed partial class TestRecords : JsonSerializerContext;
