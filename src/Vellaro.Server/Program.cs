using Vellaro.Server;

ServerOptions options;
try
{
    options = ServerOptions.Parse(args);
}
catch (FormatException e)
{
    Console.Error.WriteLine($"{e.Message}\n{ServerOptions.Help}");
    return 2;
}
await using var server = await GameServer.Start(options, TimeProvider.System);
Console.WriteLine(server.Address);
await server.Ended;
return 0;
