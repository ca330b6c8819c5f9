namespace Vellaro.Bench;

/// <summary>`fidgets battles N`, `fidgets lobby MINUTES`: players who press, drag, take back, double-click and hit Escape at random
/// moments. Prints what broke and how to repeat it.</summary>
internal static class FidgetsBench
{
    public static int Run(string[] args)
    {
        switch (args.FirstOrDefault())
        {
            case "battles":
                return BattleFidgets.Run(args[1..]);
            case "lobby":
                return LobbyFidgets.Run(args[1..]);
            default:
                Console.Error.WriteLine("usage: bench fidgets battles N | lobby MINUTES");
                return 2;
        }
    }
}
