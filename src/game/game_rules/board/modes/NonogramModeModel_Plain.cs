namespace Lanternloft.GameRules;

/// <summary>Venue and music-box puzzles, where mistakes are free.</summary>
public sealed class NonogramModeModel_Plain : INonogramModeModel
{
    public byte Payload => 0;

    public bool Graded => false;

    public Second? TimeLimit => null;

    public MistakeCost Charge(float time) => MistakeCost.None;
}
