using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

[Collection(typeof(SharedState))]
public sealed class UserLocalStorageTests : IDisposable
{
    readonly TempFolder _folder = new();
    readonly Frames _frames = new();
    readonly UserLocalStorage _storage;

    public UserLocalStorageTests() => _storage = new((PlayId)123, _folder.Path);

    public void Dispose()
    {
        _frames.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public void A_missing_file_reads_as_no_records_and_makes_no_folder()
    {
        using var log = new LogCapture();

        Assert.False(PerCatDataReader.TryRead(_storage, "Marks", out PerCatDataReader reader));

        Assert.False(reader.ReadByte(out _, out _));
        Assert.False(Directory.Exists(_folder["123"]));
        Assert.Empty(log.Messages);
    }

    [Fact]
    public void Records_are_written_to_the_players_folder_and_read_back()
    {
        var writer = new PerCatDataWriter(_storage, "Marks", sizeof(uint));
        writer.AddUInt(CatType.Nerd, 0x0A0B0C0D);

        Save(writer.EnqueueWrite);

        Assert.Equal([2, 0x0D, 0x0C, 0x0B, 0x0A], File.ReadAllBytes(_folder["123/Marks"]));
        Assert.True(PerCatDataReader.TryRead(_storage, "Marks", out PerCatDataReader reader));
        Assert.Equal((true, CatType.Nerd, 0x0A0B0C0Du), (reader.ReadUInt(out CatType cat, out uint value), cat, value));
    }

    [Fact]
    public void Unknown_cats_and_a_stray_byte_are_skipped()
    {
        using var log = new LogCapture();
        var reader = new PerCatDataReader([36, 1, 35, 7, 1]);

        Assert.Equal((true, CatType.Diver, 7), (reader.ReadByte(out CatType cat, out byte value), cat, value));
        Assert.False(reader.ReadByte(out _, out _));
        log.AssertOnly("36");
    }

    [Fact]
    public void Each_file_ends_with_its_latest_content()
    {
        Save(() =>
        {
            for (byte content = 1; content <= 3; content++)
                foreach (string name in new[] { "A", "B" }) _storage.EnqueueDataForWriteAndReturn(name, [content, 99], 1);
        });

        Assert.Equal([[3], [3]], Directory.GetFiles(_folder["123"]).Select(File.ReadAllBytes));
    }

    [Fact]
    public void A_file_is_never_missing_while_it_is_replaced()
    {
        _folder.Write("123/A", "old");
        for (int round = 0; round < 20; round++)
        {
            _storage.EnqueueDataForWriteAndReturn("A", [1], 1);
            while (_storage.IsSaving) Assert.True(File.Exists(_folder["123/A"]));
        }
    }

    [Fact]
    public void Quitting_waits_for_every_queued_file_though_no_frame_follows()
    {
        _storage.EnqueueDataForWriteAndReturn("A", [1], 1);
        _storage.EnqueueDataForWriteAndReturn("B", [2], 1);

        Assert.True(SpinWait.SpinUntil(() => !SafeFile.IsWriting, TimeSpan.FromSeconds(30)));

        Assert.Equal([[1], [2]], Directory.GetFiles(_folder["123"]).Order().Select(File.ReadAllBytes));
    }

    [Fact]
    public void The_storages_of_an_old_and_a_new_home_do_not_mix_up_their_files()
    {
        using var log = new LogCapture();
        var newer = new UserLocalStorage((PlayId)123, _folder.Path);
        for (byte round = 0; round < 20; round++)
        {
            _storage.EnqueueDataForWriteAndReturn("A", [1, round], 2);
            newer.EnqueueDataForWriteAndReturn("B", [2, round], 2);
            _frames.StepUntil(() => !_storage.IsSaving && !newer.IsSaving);

            Assert.Equal([[1, round], [2, round]], Directory.GetFiles(_folder["123"]).Order().Select(File.ReadAllBytes));
        }
        Assert.Empty(log.Messages);
    }

    [Fact]
    public void A_write_that_fails_keeps_the_old_content_and_the_next_file_is_still_written()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux has a device that plays a full disk.");
        using var log = new LogCapture();
        _folder.Write("123/A", "old");
        File.CreateSymbolicLink(_folder["123/TEMP"], "/dev/full");

        Save(() =>
        {
            _storage.EnqueueDataForWriteAndReturn("A", [.. "new"u8], 3);
            _storage.EnqueueDataForWriteAndReturn("B", [.. "new"u8], 3);
        });

        Assert.Equal(("old", "new"), (File.ReadAllText(_folder["123/A"]), File.ReadAllText(_folder["123/B"])));
        log.AssertOnly("The temp file already exists.");
    }

    void Save(Action enqueue)
    {
        enqueue();
        _frames.StepUntil(() => !_storage.IsSaving);
    }
}
