namespace Lanternloft.Engine;

/// <param name="Frame">How many frames of the script come before it.</param>
/// <param name="FollowsFrame">Whether it is played when its frame has been drawn, not before it begins.</param>
readonly record struct ScriptStep(int Frame, bool FollowsFrame, Action<HostSession> Play);
