namespace Lanternloft.State;

/// <summary>All tables, and the one file in which the baker hands them to the game.</summary>
public sealed record TableContainer(
    CatUnlockTable CatUnlock,
    CatColorSchemeTable CatColorScheme,
    CatDiaryTable CatDiary,
    MissionTable Mission,
    InteriorTable Interior,
    GiftTable Gift,
    NonogramSkinTable NonogramSkin,
    TowerSkinTable TowerSkin,
    AchievementTable Achievement,
    PremiumCatEventTable PremiumCatEvent,
    ChoreTable Chore)
{
    internal const string FileName = "tables.bin";

    /// <exception cref="InvalidDataException">The file is missing or cut short.</exception>
    public static TableContainer Load(string bakedFolder)
    {
        string path = Path.Combine(bakedFolder, FileName);
        try
        {
            return FromBytes(File.ReadAllBytes(path));
        }
        catch (Exception error) when (error is InvalidDataException || SafeFile.IsFileError(error))
        {
            throw new InvalidDataException($"The tables in '{path}' cannot be read; run the baker. {error.Message}", error);
        }
    }

    internal static TableContainer FromBytes(byte[] bytes)
    {
        using var reader = new AssetReader(FileName, bytes);
        return new(
            new(reader.ReadArray<CatUnlockInfo>()),
            new(reader.ReadArray<CatColorScheme>()),
            new(reader.ReadArray<CatDiaryInfo>()),
            new(reader.ReadArray<MissionInfo>()),
            new(reader.ReadArray<InteriorInfo>()),
            new(reader.ReadArray<GiftInfo>()),
            new(reader.ReadArray<NonogramSkinInfo>()),
            new(reader.ReadArray<TowerSkinInfo>()),
            new(reader.ReadArray<AchievementInfo>()),
            new(reader.ReadArray<PremiumCatEventInfo>()),
            ChoreTable.Read(reader));
    }

    internal byte[] ToBytes()
    {
        using var writer = new AssetWriter();
        writer.WriteArray(CatUnlock.Data.AsSpan());
        writer.WriteArray(CatColorScheme.Data.AsSpan());
        writer.WriteArray(CatDiary.Data.AsSpan());
        writer.WriteArray(Mission.Data.AsSpan());
        writer.WriteArray(Interior.Data.AsSpan());
        writer.WriteArray(Gift.Data.AsSpan());
        writer.WriteArray(NonogramSkin.Data.AsSpan());
        writer.WriteArray(TowerSkin.Data.AsSpan());
        writer.WriteArray(Achievement.Data.AsSpan());
        writer.WriteArray(PremiumCatEvent.Data.AsSpan());
        Chore.Write(writer);
        return writer.ToArray();
    }
}
