namespace Lanternloft.Foundation;

/// <summary>Lets a widget name its states with an enum, whose values are their indices.</summary>
public static class StateMasterStates
{
    extension(StateMaster master)
    {
        public int Index<T>(T state) where T : struct, Enum => state.S32();

        public void SetState<T>(T state) where T : struct, Enum => master.SetState(state.S32());

        public void TransitionTo<T>(T state) where T : struct, Enum => master.TransitionTo(state.S32());

        public bool IsState<T>(T state) where T : struct, Enum => master.IsState(state.S32());
    }
}
