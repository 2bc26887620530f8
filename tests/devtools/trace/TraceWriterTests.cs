/*
 * Checks the trace format from both ends: TraceWriter turns a TraceBatch into gzipped lines of
 * JSON, and TraceText turns those lines into a report for people. The tests fill the shared batch
 * by hand, and Unpack writes it with a fixed header and unzips the result, so whole texts can be
 * compared. Other tests cover the rounding in JsonText, characters split by a buffer's end, and
 * the memory that writing takes.
 */
using System.IO.Compression;
using System.Text;
using Lanternloft.Devtools;
using Lanternloft.Server;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Devtools;

public sealed class TraceWriterTests
{
    static readonly DateTime _start = new(2025, 5, 14, 10, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// xUnit makes a new instance of the class for each test, so no records carry over. OffThread
    /// shows up in the header as "over":{"thread":3}.
    /// </summary>
    readonly TraceBatch _batch = new() { T0 = 2, Utc0 = _start, OffThread = 3 };
    readonly TraceWriter _writer = new();

    [Fact]
    public void A_segment_holds_a_line_for_the_run_and_one_for_each_frame()
    {
        _batch.Open(7, new Dictionary<(Topic, string), TraceValue> { [(Topic.Node, "hud/gold")] = TraceValue.Bool(true) });
        // No resume and default costs leave their fields out of the line, which keeps a quiet
        // frame short.
        _batch.Frames.Add(new(120, 2, 16.666f, Resume: false, default));
        // 1.25 ms is written as 1.3, and the two costs that are zero at the end are left out.
        _batch.Frames.Add(new(121, 2.01666, 16.666f, Resume: true, new(UpdateMs: 1.25f, Spawns: 2, 3.5f, Loads: 1, 0, 0)));
        // Frame 119 comes before the first recorded frame, so its touch is written on the line of
        // frame 120.
        _batch.Touches.Add(new(119, 1, Phase: 4, new(10, 20.25f)));
        // Phase is a set of flags here, so 1 | 4 reads "Added, Pressed", whereas a touch's phase
        // is a single value. The x of -0.04 rounds to 0.0 without a minus sign.
        _batch.Pointers.Add(new(121, 1, Phase: 1 | 4, new(-0.04f, 20)));
        _batch.Events.Add(new(120, TraceEvent.Click, "Play", 2.5));
        _batch.Events.Add(new(121, TraceEvent.Pause, null, null));
        _batch.Values.Add(new(121, Topic.Camera, "zoom", TraceValue.Number(59.94)));
        _batch.Values.Add(new(121, Topic.Node, "cat.pos", TraceValue.Vector(new(1, -2, 0.5f))));
        // Repeat counts the repetitions after the first, so 1 is written as "n":2. Quotes and
        // control characters are escaped, but Korean and emoji stay as they are.
        _batch.Logs.Add(new(121, LogKind.Message, "a\"b\t\u0001 고양이 🐈", null, Repeat: 1));
        // No frame 122 was recorded, so this log joins the line of the last frame, 121.
        _batch.Logs.Add(new(122, LogKind.Exception, "no", "at\nhome"));

        Assert.Equal(
            """
            {"boot":"abc","seq":7,"t0":2.0000,"utc0":1747216800000,"fps":60,"hz":59.94,"screen":"540x960","build":"12","v":"3.7.1","mid":"","play":"5","incognito":false,"clock":-60,"over":{"thread":3},"dropped":1,"encode_ms":0.3,"state":{"Node.hud/gold":true}}
            {"f":120,"t":2.0000,"dt":16.67,"touches":[[1,"Canceled",10.0,20.3]],"events":[{"k":"Click","text":"Play","num":2.5}]}
            {"f":121,"t":2.0167,"dt":16.67,"resume":true,"update_ms":1.3,"spawns":2,"spawn_ms":3.5,"loads":1,"pointers":[[1,"Added, Pressed",0.0,20.0]],"events":[{"k":"Pause"}],"put":{"Camera.zoom":59.94,"Node.cat.pos":[1.000,-2.000,0.500]},"logs":[{"type":"Log","msg":"a\"b\t\u0001 고양이 🐈","n":2},{"type":"Exception","msg":"no","stack":"at\nhome"}]}

            """, Unpack());
        // The last frame is 0.01666 s after T0, which is 16.66 ms and comes out as 17. The
        // header's clock of -60 has no part in it.
        Assert.Equal((1747216800000, 1747216800017), TraceWriter.Span(_batch));
    }

    /// <summary>
    /// With places given the value goes through Fixed, otherwise through Number. 2.5 becomes 3 and
    /// not the even 2, a value that rounds to zero loses its minus sign, and infinity and NaN
    /// become null because JSON has no such numbers.
    /// </summary>
    [Theory]
    [InlineData(2.5, 0, "3")]
    [InlineData(1, 2, "1.00")]
    [InlineData(-0.004, 2, "0.00")]
    [InlineData(-0.006, 2, "-0.01")]
    [InlineData(double.NegativeInfinity, 1, "null")]
    [InlineData(-1.5e20, 1, "-1.5E+20")]
    [InlineData(60, null, "60")]
    [InlineData(-1.25, null, "-1.25")]
    [InlineData(0.00001, null, "0")]
    [InlineData(double.NaN, null, "null")]
    public void Numbers_are_rounded_to_their_places(double value, int? places, string written)
    {
        var (json, stream) = (new JsonText(), new MemoryStream());
        json.Begin(stream);
        if (places is { } count) json.Fixed(value, count);
        else json.Number(value);
        // Without the flush, text still held in the buffer would be missing from the stream.
        json.Flush();

        Assert.Equal(written, Encoding.UTF8.GetString(stream.ToArray()));
    }

    [Fact]
    public void A_pair_of_surrogates_survives_wherever_the_buffer_ends()
    {
        string text = string.Concat(Enumerable.Repeat("🐈", 9000));
        _batch.Frames.Add(default);
        _batch.Logs.Add(new(0, LogKind.Message, text, null));
        // Each cat is two chars, so the extra "x" shifts the pairs by one. A buffer's end that
        // falls between pairs in one text falls inside a pair in the other.
        _batch.Logs.Add(new(0, LogKind.Message, "x" + text, null));

        Assert.Equal(2, Unpack().Split(text).Length - 1);
    }

    [Fact]
    public void Writing_allocates_nothing_for_a_record()
    {
        long Allocated(int records)
        {
            _batch.Clear();
            for (int i = 0; i < records; i++)
            {
                // The batch is filled before the measuring starts, so the growth of its lists is
                // not counted.
                _batch.Frames.Add(new(i, i / 60.0, 16.67f, false, new(1, 1, 1, 1, 1, 1)));
                _batch.Pointers.Add(new(i, 1, 2, new(i, i)));
                _batch.Events.Add(new(i, TraceEvent.Mark, "here", i));
                _batch.Logs.Add(new(i, LogKind.Warning, "Something is odd.", null));
            }
            return Allocations.Of(() => _writer.Write(_batch, new(), Stream.Null));
        }

        // A fixed cost per call is allowed; 500 records may just not cost more than one.
        Assert.Equal(Allocated(1), Allocated(500));
    }

    [Fact]
    public void A_person_reads_what_happened_and_not_the_frames_between()
    {
        // Frames are 1/8 s apart, so frame 13 is at 2.375, which is 0.375 s after T0 and reads
        // 10:00:00.375.
        for (int i = 0; i < 5; i++) _batch.Frames.Add(new(10 + i, 2 + i / 8.0, 16.67f, false, default));
        _batch.Touches.Add(new(10, 1, Phase: 0, new(3, 4)));
        // Phase 2 is not reported, so frame 11 counts as one of the two silent frames between 10
        // and 13.
        _batch.Touches.Add(new(11, 1, Phase: 2, new(3, 4)));
        _batch.Events.Add(new(13, TraceEvent.Quit, null, TraceWriter.Unix(_start)));
        _batch.Logs.Add(new(13, LogKind.Error, "It broke.\u001b[2J", "here\nthere"));
        var text = new StringWriter();

        // The escape character is put into the header as JSON and into the log as a raw character.
        // Both must be gone from the report, or they could steer the terminal that shows it.
        TraceText.Write(new StringReader(Unpack().Replace("3.7.1", @"3.7.1\u001b")), text);

        Assert.Equal(
            """
            == 2025-05-14 UTC, run abc, part 0: version 3.7.1 (12), 540x960 at 59.94 Hz, player 5
               not recorded: {"thread":3}
            10:00:00.000  frame 10      finger 1 Began at 3.0, 4.0
                          (2 frames)
            10:00:00.375  frame 13      Quit (10:00:00.000)
                                        Error: It broke.[2J
                                          here
                                          there
                          (1 frame)

            """, text.ToString());
    }

    string Unpack()
    {
        var header = new TraceHeader
        {
            Boot = "abc",
            Fps = 60,
            Hz = 59.94f,
            Screen = "540x960",
            Build = "12",
            Version = "3.7.1",
            Play = "5",
            Clock = -60,
            Dropped = 1,
            EncodeMs = 0.25,
        };
        // Going through real gzip data makes these tests cover the packing as well as the text.
        var packed = new MemoryStream(_writer.Gzip(_batch, header).ToArray());
        return new StreamReader(new GZipStream(packed, CompressionMode.Decompress)).ReadToEnd();
    }
}
