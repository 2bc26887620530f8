using System.Collections;

namespace Lanternloft.Foundation;

/// <summary>Starting and awaiting animations. "WithEval" poses at once, so that no frame shows what was there before.</summary>
public static class AnimUtils
{
    public static ClipState GetStateAtIndex(this ClipPlayer player, int index) => player[index];

    /// <summary>From its start, also if it is playing.</summary>
    public static void PlayWithEval(this ClipPlayer player, ClipState state)
    {
        state.Time = 0;
        player.Play(state);
        player.Sample();
    }

    /// <inheritdoc cref="PlayWithEval(ClipPlayer, ClipState)"/>
    public static void PlayWithEval(this ClipPlayer player, string state) => player.PlayWithEval(player[state]);

    public static void PlayRandom(this ClipPlayer player) => player.PlayWithEval(player[Rng.Shared.Int(0, player.ClipCount)]);

    public static IEnumerator PollWhilePlaying(this ClipPlayer player)
    {
        while (player.IsPlaying) yield return null;
    }

    /// <summary>Also ends, without an error, when the player is destroyed.</summary>
    public static async Task PollWhilePlayingAsync(this ClipPlayer player) =>
        await Wait.While(() => player.IsAlive() && player.IsPlaying);

    public static void PlayWithEval(this Animator animator, string state)
    {
        animator.Play(state);
        animator.Eval();
    }

    public static void SetPlayBackTimeWithEval(this Animator animator, float seconds)
    {
        animator.Time = seconds;
        animator.Eval();
    }

    public static void Eval(this Animator animator) => animator.Advance(0);

    /// <summary>Takes no frame where the state is there already. Ends as cancelled when the animator is destroyed.</summary>
    public static async Task PollStateToBe(this Animator animator, int layer, uint stateHash) =>
        await Wait.Until(() => animator.StateHash(layer) == stateHash, animator.Lifetime);

    /// <inheritdoc cref="PollStateToBe(Animator, int, uint)"/>
    public static Task PollStateToBe(this Animator animator, int layer, string state) =>
        animator.PollStateToBe(layer, NameHash.Of(state));

    /// <inheritdoc cref="PollStateToBe(Animator, int, uint)"/>
    public static Task PollStateToBe(this Animator animator, string state) => animator.PollStateToBe(0, state);
}
