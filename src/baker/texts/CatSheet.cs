using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;
using static Lanternloft.Content.TextKeys;

namespace Lanternloft.Baker;

/// <summary>Sorts the lines of a cat's file into the sets where the game looks for them.</summary>
sealed class CatSheet(BakeContext context, CatType cat, TextFile file)
{
    public const string Folder = "cats";
    public const string NameLine = "name";

    const int MostLettersInSpeech = 90, MostLettersInAnswer = 28;

    /// <summary>The forms of a name that some languages need, each written as a line such as "name-gen".</summary>
    static readonly (string Form, TextsetId Set)[] _nameForms =
    [
        ("reading", TextsetId.CatNameReading), ("gen", TextsetId.CatNameGenitive), ("dat", TextsetId.CatNameDative),
        ("acc", TextsetId.CatNameAccusative), ("ins", TextsetId.CatNameInstrumental), ("prep", TextsetId.CatNamePrepositional),
    ];

    readonly Sheet _sheet = new($"{Folder}/{cat}");
    readonly List<string> _known = [];

    public static IEnumerable<Sheet> ReadAll(BakeContext context)
    {
        foreach (string path in context.Find($"{EnglishTexts.Folder}/{Folder}", EnglishTexts.Ending))
        {
            string name = Path.GetFileNameWithoutExtension(path);
            if (Enum.GetNames<CatType>().Contains(name))
                yield return new CatSheet(context, Enum.Parse<CatType>(name), TextFile.Read(context, path)).Read();
            else
                context.Unknown(new(path), "cat", name, Enum.GetNames<CatType>());
        }
    }

    Sheet Read()
    {
        TakeName();
        TakeCharacter();
        TakeFurniture();
        TakeTreasures();
        if (cat.IsPremium()) TakePremium();
        TakeScenes();

        foreach (SourceLine stranger in file.Lines.ExceptBy(_known, line => line.Name))
            context.Unknown(stranger.Place, "line", stranger.Name, _known);
        return _sheet;
    }

    void TakeName()
    {
        Take(NameLine, CatName(cat), most: 10);
        foreach (var (form, set) in _nameForms) _sheet.Add(new(set, cat.Val()), new(new(file.Path), $"{NameLine}-{form}", ""));

        string gender = cat.IsFemale() ? "f" : "m";
        if (Find("gender") is { } given && given.Text != gender)
            context.Error(given.Place, $"The game's grammar has this cat as '{gender}'; change CatUtils.IsFemale as well.");
    }

    void TakeCharacter()
    {
        Take("quote", cat.Quote(), most: 60);
        for (byte i = 0; i < TextMapper.ThoughtsPerCat; i++) Take($"thought {i}", cat.RandomThought(i), most: 50);
        Take("ask-help", cat.SpeechBubble_Help(), most: 40);
        Take("thanks", cat.SpeechBubble_Thanks(), most: 40);
        Take("gift-liked", cat.SpeechBubble_GiftMatch(), most: 50);
        Take("gift-other", cat.SpeechBubble_GiftUnmatch(), most: 50);
        for (int i = 0; i < TextMapper.DiaryTagsPerCat; i++) Take($"tag {i}", cat.DiaryTag(i), most: 18);
        Take("diary", cat.DiaryDescription(), most: 220);
        Take("secret", cat.DiarySecret(), most: 140);
        Take("nickname", cat.OtherlandBoxNickName(), most: 32);
        Take("pencils", cat.PencilRefillNotification(), most: 80);
        Take("letter", cat.BoxCompleteThankYou(), most: 320);
        Take("medal", cat.FriendMedal_Title(), most: 24);
        Take("medal-text", cat.FriendMedal_Content(), most: 100);
        Take("medal-thanks", cat.FriendMedal_Thanks(), most: 80);
    }

    void TakeFurniture()
    {
        foreach (var (index, row) in TableStep.Read(context, $"furniture/{cat}").Rows.Index())
        {
            var piece = new InteriorKey(cat, (InteriorIndex)index);
            _sheet.Add(piece.Name(), new(row.Place, $"piece-name {index}", row["name"]));
            Take($"piece {index}", piece.FlavorText(), most: 80);
        }
    }

    void TakeTreasures()
    {
        foreach (TreasureIndex index in Enum.GetValues<TreasureIndex>())
        {
            var treasure = new TreasureKey(cat, index);
            Take($"treasure-name {index.Val()}", treasure.Name(), most: 32);
            Take($"treasure {index.Val()}", treasure.FlavorText(), most: 100);
            Take($"photo {index.Val()}", treasure.PhotoName(), most: 28);
            Take($"photo-quote {index.Val()}", treasure.PhotoQuote(), most: 80);
            Find($"photo-shows {index.Val()}");   // for whoever stages the photo; the player never reads it
        }
    }

    void TakePremium()
    {
        Take("token", cat.GatheringTokenName(), most: 24);
        Take("key", cat.BoxKeyName(), most: 32);
        foreach (var part in Enum.GetValues<PremiumCat_Cat_EventPart>())
            Take($"event-{part}", PremiumCat_Cat_Event(cat, part), part == PremiumCat_Cat_EventPart.Title ? 26 : 80);
        foreach (var part in Enum.GetValues<PremiumCat_Cat_RewardPart>())
            Take($"reward-{part}", PremiumCat_Cat_Reward(cat, part), most: 80);
    }

    void TakeScenes()
    {
        var due = Enum.GetValues<CatScenarioType>().Where(type => cat.HasScenario(type)).ToDictionary(type => $"{type}");
        foreach (string missing in due.Keys.Except(file.Scenes.Select(scene => scene.Name)))
            context.Error(new(file.Path), $"The scene [{missing}] is missing.");

        foreach (Dialogue scene in file.Scenes)
        {
            if (due.TryGetValue(scene.Name, out CatScenarioType type)) _sheet.AddScene(Scenarios.Scenario(cat, type), scene);
            else context.Unknown(scene.Place, "scene", scene.Name, due.Keys);

            foreach (var (number, line) in scene.Lines.Index())
                CheckLength(line, scene.IsAnswer(number) ? MostLettersInAnswer : MostLettersInSpeech);
        }
    }

    /// <param name="most">How many letters its place on the screen has room for.</param>
    void Take(string name, TextKey key, int most)
    {
        if (Find(name) is not { } line)
        {
            context.Error(new(file.Path), $"The line '{name}' is missing.");
            return;
        }
        _sheet.Add(key, line);
        CheckLength(line, most);
    }

    SourceLine? Find(string name)
    {
        _known.Add(name);
        return file.Find(name);
    }

    void CheckLength(SourceLine line, int most)
    {
        int letters = LineRules.WithoutTags(line.Text).Length;
        if (letters > most) context.Error(line.Place, $"The line has {letters} letters, but there is room for {most}.");
    }
}
