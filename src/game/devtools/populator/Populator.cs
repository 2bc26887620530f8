using Lanternloft.State;

namespace Lanternloft.GameSetup;

/// <summary>Brings a save to a described state, for testing. It writes outside any transaction, and saves nothing.</summary>
public sealed class Populator
{
    readonly List<Step> _applied = [];
    readonly List<Action<UserPref>> _prefWrites = [];
    string? _failed;

    Populator(UserData user, UserPref pref) => (User, Pref) = (user, pref);

    public UserData User { get; }
    public UserPref Pref { get; }

    /// <summary>In the order in which they finished: requirements first.</summary>
    public IReadOnlyList<Step> Applied => _applied;

    public bool WritesPrefs => _prefWrites is not [];

    public static Populator Over(UserData user, UserPref pref) => new(user, pref);

    public static Populator Newb(GameDate today) => new(UserData.Newb(today), UserPref.Transient());

    /// <summary>Applies the steps of a text such as "StoryAt 12; GoldAt 500".</summary>
    public Populator Apply(string steps) => Conditions.ReadSteps(steps).Aggregate(this, (_, step) => Apply(step));

    /// <summary>Applies the step, after those of its requirements that do not hold yet.</summary>
    /// <exception cref="InvalidOperationException">The step refuses this save, or has failed.</exception>
    public Populator Apply(Step step)
    {
        ThrowIfFailed();
        if (step.CanApply(User, Pref) is (false, var refusal))
            throw new InvalidOperationException($"{step} refuses this save: {refusal}");

        try
        {
            foreach (Step required in step.Requires)
                if (!required.Holds(User, Pref).Holds) Apply(required);

            step.Apply(this);
            if (step.Holds(User, Pref) is (false, var why))
                throw new InvalidOperationException($"{step} doesn't hold once applied: {why}");
        }
        catch (Exception error)
        {
            _failed ??= error.Message;
            throw;
        }
        _applied.Add(step);
        return this;
    }

    /// <summary>Whether all that was applied still holds.</summary>
    public Verdict Check()
    {
        ThrowIfFailed();
        return Verdict.All(_applied.Select(StillHolds));
    }

    /// <summary>Steps change preferences only through this, so that <see cref="WritePrefs"/> can repeat it.</summary>
    public void WritePref(Action<UserPref> write)
    {
        write(Pref);
        _prefWrites.Add(write);
    }

    public void WritePrefs(UserPref other)
    {
        ThrowIfFailed();
        _prefWrites.ForEach(write => write(other));
    }

    public void ThrowIfFailed()
    {
        if (_failed is not null) throw new InvalidOperationException($"a step failed, leaving the save half-written: {_failed}");
    }

    Verdict StillHolds(Step step)
    {
        if (step.Holds(User, Pref) is (false, var why)) return Verdict.No($"{step} no longer holds: {why}");

        Verdict below = Verdict.All(step.Requires.Select(StillHolds));
        return Verdict.Of(below.Holds, $"{step} requires {below.Why}");
    }
}
