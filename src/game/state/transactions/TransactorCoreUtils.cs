namespace Lanternloft.State;

/// <summary>
/// A whole transaction in one call. The commands exist before it begins, so a builder that throws leaves none open.
/// A null among them is skipped, which is how a builder leaves one out.
/// </summary>
public static class TransactorCoreUtils
{
    public static void BeginOrThrow(this ITransactor t, TransactionType type)
    {
        if (!t.Begin(type)) throw new InvalidOperationException($"Failed to begin transaction: {type}");
    }

    /// <summary>Throws while another transaction is open.</summary>
    public static void Execute(this ITransactor t, TransactionType type, params IReadOnlyList<Command?> commands)
    {
        t.BeginOrThrow(type);
        AddAll(t, commands);
        t.End();
    }

    /// <returns>Whether it was booked.</returns>
    public static bool TryExecute(this ITransactor t, TransactionType type, params IReadOnlyList<Command?> commands) =>
        t.BeginWith(type, commands) && t.End();

    /// <summary>Leaves the transaction open: the caller has to end or abort it.</summary>
    public static bool BeginWith(this ITransactor t, TransactionType type, params IReadOnlyList<Command?> commands)
    {
        if (!t.Begin(type)) return false;

        AddAll(t, commands);
        return true;
    }

    public static Command GetCommand(this ITransactor t, CommandType type) =>
        t.TryGetCommand(type, out Command? command) ? command : throw new InvalidOperationException($"Command not found: {type}");

    static void AddAll(ITransactor t, IReadOnlyList<Command?> commands)
    {
        foreach (Command? command in commands)
            if (command is not null) t.AddCommand(command);
    }
}
