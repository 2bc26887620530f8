namespace Lanternloft.Features;

/// <summary>Two guests take two or three turns at showing each other a pictogram, a face or a heart.</summary>
/// <param name="topic">Without one they talk about each other.</param>
sealed class VenueChat(VenueCat opener, VenueCat replier, Sprite? topic)
{
    const float TurnSeconds = 1.6f, HeartShare = 0.5f;

    readonly int _turns = Rng.Shared.Int(2, 4);
    int _turn;
    double _turnAt;

    public bool Includes(VenueCat cat) => cat == opener || cat == replier;

    /// <returns>False once it is over.</returns>
    public bool GoOn(double now)
    {
        if (!opener.Seated || !replier.Seated) return false;
        if (now < _turnAt) return true;
        if (_turn == _turns) return false;

        (VenueCat speaker, VenueCat listener) = _turn % 2 == 0 ? (opener, replier) : (replier, opener);
        if (_turn > 0 && Prob.TestChance01(HeartShare)) speaker.Heart();
        else if (topic is not null) speaker.Chat(topic);
        else speaker.Chat(listener.Cat!.Value);

        _turn++;
        _turnAt = now + TurnSeconds;
        return true;
    }
}
