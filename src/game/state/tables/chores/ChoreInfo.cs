using System.Collections.Immutable;

namespace Lanternloft.State;

public enum ChoreType : byte { CleanRoom = 0, CollectThings = 2 }

/// <summary>What a chore has the player look for.</summary>
public sealed record ChoreInfo(ChoreType ChoreType, byte SubKey, Address ItemIcon, ImmutableArray<Address> ItemSprites);
