namespace Lanternloft.GameRules;

/// <summary>The main tracks, where bursts of mistakes cost stars.</summary>
/// <param name="payload">That of the saved board; the 0 of a fresh one gives all stars.</param>
public sealed class NonogramModeModel_Standard(byte payload) : INonogramModeModel
{
    public StarModel StarModel { get; } = new(payload is 1 or 2 ? payload : StarModel.MostStars);

    public byte StarCount => StarModel.StarCount;

    public byte Payload => StarCount;

    public bool Graded => false;

    public Second? TimeLimit => null;

    public MistakeCost Charge(float time) => StarModel.Punch(time) ? MistakeCost.Spent : MistakeCost.None;
}
