using System.IO.Compression;
using System.Text.Json;

namespace Lanternloft.Server;

/// <summary>What the owner of the server's data folder can have done from the command line, also while it serves.</summary>
static class OwnerCommands
{
    const string TheOnlyOne = "-";

    public static readonly string[] Names = ["devices", "approve", "forget", "send", "trace"];

    /// <returns>Whether a device that was sent something did it.</returns>
    /// <exception cref="FormatException">The command is incomplete, or names no device.</exception>
    public static async Task<bool> RunAsync(ServerOptions options, TextWriter output)
    {
        switch (options.Command)
        {
            case ["devices"]:
                foreach (var (id, text, isApproved) in await FindAsync(options, ""))
                    output.WriteLine($"{id}  {(isApproved ? "approved" : "waiting ")}  {text}");
                return true;

            case ["approve", var device]:
                output.WriteLine($"Approved {await ChangeAsync(options, device, TesterTables.Approve)}.");
                return true;

            case ["forget", var device]:
                output.WriteLine($"Forgot {await ChangeAsync(options, device, TesterTables.Forget)}.");
                return true;

            case ["send"]:
                output.WriteLine(DeviceRequest.Help);
                return true;

            case ["send", var device, .. var operation]:
                return await DeviceRequest.SendAsync(options, await FindOneAsync(options, device), operation, output);

            case ["trace", .. { Length: > 0 } files] when files.All(File.Exists):
                Print(files, output);
                return true;

            case ["trace", var device]:
                Print(LastRun(options, await FindOneAsync(options, device)), output);
                return true;

            default:
                throw new FormatException($"'{string.Join(' ', options.Command)}' is no complete command.");
        }
    }

    /// <param name="beginning">Of the id; empty for all.</param>
    static async Task<List<(string Id, string Text, bool IsApproved)>> FindAsync(ServerOptions options, string beginning)
    {
        using var database = new Database(options.DatabaseFile);
        return await database.RunAsync(sql =>
        {
            sql.Define(TesterTables.Schema);
            return sql.Testers(beginning);
        });
    }

    static async Task<string> FindOneAsync(ServerOptions options, string device) =>
        await FindAsync(options, device == TheOnlyOne ? "" : device) switch
        {
            [var (id, _, _)] => id,
            [] => throw new FormatException($"No device '{device}' has asked; 'devices' lists them."),
            _ => throw new FormatException($"'{device}' could be several devices; 'devices' lists them."),
        };

    static async Task<string> ChangeAsync(ServerOptions options, string beginning, Action<Sql, string> change)
    {
        string device = await FindOneAsync(options, beginning);
        using var database = new Database(options.DatabaseFile);
        return await database.RunAsync(sql =>
        {
            change(sql, device);
            return device;
        });
    }

    // The names begin with the time, and then tell the run.
    static IEnumerable<string> LastRun(ServerOptions options, string device)
    {
        string folder = UploadFolder.Of(options.DataFolder, device, "traces");
        string[] files = Directory.Exists(folder) ? [.. Directory.GetFiles(folder, "*.gz").Order(StringComparer.Ordinal)] : [];
        return files is [.., var last]
            ? files.Where(file => RunOf(file) == RunOf(last))
            : throw new FormatException($"{device} has not uploaded a trace yet.");

        static string RunOf(string file) => Path.GetFileName(file).Split('.')[1];
    }

    static void Print(IEnumerable<string> segments, TextWriter output)
    {
        foreach (string path in segments)
        {
            using var lines = new StreamReader(new GZipStream(File.OpenRead(path), CompressionMode.Decompress));
            try
            {
                TraceText.Write(lines, output);
            }
            catch (Exception error) when (error is InvalidDataException or JsonException)
            {
                throw new FormatException($"'{path}' is no whole trace.", error);
            }
        }
    }
}
