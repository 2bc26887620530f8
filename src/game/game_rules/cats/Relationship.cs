namespace Lanternloft.GameRules;

/// <summary>How close the player is to a cat. Its missions raise it.</summary>
public enum Relationship : byte { Zero, First, Second, Third, Fourth, Last }

public static class RelationshipUtils
{
    extension(Relationship relationship)
    {
        public byte Val() => (byte)relationship;
        public Relationship Next() => relationship + 1;
        public bool IsLast() => relationship == Relationship.Last;
        public bool CanRevealSecret() => relationship >= Relationship.Third;
        public bool CanRevealDiary() => relationship >= Relationship.Fourth;
        public bool CanCompleteTotemMission() => relationship.IsLast();
    }
}
