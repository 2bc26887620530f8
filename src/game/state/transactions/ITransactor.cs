using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.State;

/// <summary>
/// The one door through which the player's saved state changes. One transaction is open at a time. Features call the
/// builders of <see cref="Transact"/> rather than these members.
/// </summary>
public interface ITransactor
{
    TransactionNotifier Notifier { get; }

    /// <summary>Still true while subscribers are told: one that wants to book something has to do so later.</summary>
    bool IsRunning { get; }

    /// <summary>The open transaction's first command of the type.</summary>
    bool TryGetCommand(CommandType type, [NotNullWhen(true)] out Command? command);

    void AddCommand(Command command);

    /// <returns>False, and logged, while another transaction is open.</returns>
    bool Begin(TransactionType type);

    /// <summary>
    /// Checks all commands, applies them, tells the subscribers and closes, whatever happens. A command for something that
    /// is not there throws before anything has changed.
    /// </summary>
    /// <returns>False when nothing was booked: no transaction was open, or it claimed a reward that is not due.</returns>
    bool End();

    /// <summary>Closes the open transaction without applying its commands or telling anybody.</summary>
    void Abort();
}
