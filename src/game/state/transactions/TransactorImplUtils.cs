namespace Lanternloft.State;

public static class TransactorImplUtils
{
    /// <summary>Runs a change that has no command. Only the subscribers of the transaction type hear of it.</summary>
    public static void Execute<TArg>(this ITransactor t, TransactionType type, TransactionDelegate<TArg> del, TArg arg)
    {
        t.BeginOrThrow(type);
        try
        {
            ((TransactorImpl)t).ExecuteDelegate(del, arg);
            t.End();
        }
        finally
        {
            t.Abort();
        }
    }
}
