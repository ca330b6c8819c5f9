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
try
{
    await using var server = await GameServer.Start(options, new LaterTime(options.DaysAhead));
    Console.WriteLine(server.Address);
    await server.Ended;
    return 0;
}
catch (Exception e) when (e is IOException or UnauthorizedAccessException or Microsoft.Data.Sqlite.SqliteException)
{
    // The game that started this server shows the message to the player.
    Console.Error.WriteLine(e.Message);
    return 1;
}
