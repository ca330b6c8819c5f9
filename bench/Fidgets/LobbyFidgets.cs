namespace Vellaro.Bench;

/// `fidgets lobby MINUTES`: one player all over the lobby.
internal static class LobbyFidgets
{
    public static int Run(string[] args) => throw new NotImplementedException("the lobby's half of the bench");
}
