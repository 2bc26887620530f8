using System.Net.Sockets;

namespace Lanternloft.Server;

static class Program
{
    const int Failed = 1;
    const int Misused = 2;

    static async Task<int> Main(string[] arguments)
    {
        try
        {
            if (arguments is [.., "--help" or "-h"])
            {
                Console.WriteLine(ServerOptions.Help);
                return 0;
            }

            ServerOptions options = ServerOptions.Parse(arguments);
            if (options.Command is [_, ..]) return await OwnerCommands.RunAsync(options, Console.Out) ? 0 : Failed;

            await ServeAsync(options);
            return 0;
        }
        catch (FormatException misuse)
        {
            Console.Error.WriteLine($"{misuse.Message} See ./play server --help.");
            return Misused;
        }
        catch (Exception error)
            when (error is IOException or SocketException or UnauthorizedAccessException or HttpRequestException)
        {
            Console.Error.WriteLine(error.Message);
            return Failed;
        }
    }

    static async Task ServeAsync(ServerOptions options)
    {
        await using LoftServer server = await LoftServer.StartAsync(options);
        string settings = Path.GetFullPath(options.SettingsFile);
        await File.WriteAllTextAsync(settings, server.Settings);

        string quoted = $"'{settings.Replace("'", @"'\''")}'";
        Console.WriteLine($"Serving at {server.Address} until Ctrl+C. To connect the game: ./play --settings {quoted}");
        await server.RunAsync();
    }
}
