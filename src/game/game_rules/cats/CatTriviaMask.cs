namespace Lanternloft.GameRules;

/// <summary>What the album tells about a cat. Each step of the relationship reveals the entry of the same number.</summary>
public enum CatTriviaIndex : byte { Cat, Tag1, Tag2, Secret, Diary }

[Flags]
public enum CatTriviaMask : byte { Cat = 1, Tag1 = 2, Tag2 = 4, Secret = 8, Diary = 16, All = 31 }

public static class CatTriviaMaskUtils
{
    public static CatTriviaMask ToMask(this CatTriviaIndex index) => (CatTriviaMask)(1 << (int)index);

    public static CatTriviaIndex GetUnlockedTriviaOnRelationship(this Relationship relationship) => (CatTriviaIndex)relationship;

    public static CatTriviaMask FromGivenRelationshipAndAllBefore(Relationship relationship) =>
        (CatTriviaMask)((2 << relationship.Val()) - 1);

    extension(CatTriviaMask value)
    {
        public bool None() => value == 0;
        public bool Any() => value != 0;
        public bool Overlaps(CatTriviaMask mask) => (value & mask).Any();
        public bool CheckCat() => value.Overlaps(CatTriviaMask.Cat);
        public bool CheckSecret() => value.Overlaps(CatTriviaMask.Secret);
        public bool CheckDiary() => value.Overlaps(CatTriviaMask.Diary);

        public bool CheckTag(Relationship relationship) =>
            value.Overlaps(relationship == Relationship.First ? CatTriviaMask.Tag1 : CatTriviaMask.Tag2);
    }
}
