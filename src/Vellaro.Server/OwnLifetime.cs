using System.Runtime.InteropServices;

namespace Vellaro.Server;

/// <summary>The lifetime of a server started by a game: it ends with its last guest or when told to, but not with the terminal
/// it was started from. Other players may be in the middle of a battle.</summary>
internal sealed class OwnLifetime(IHostApplicationLifetime life) : IHostLifetime, IDisposable
{
    private static readonly PosixSignal[] OfTheTerminal = [PosixSignal.SIGINT, PosixSignal.SIGQUIT, PosixSignal.SIGHUP];

    private PosixSignalRegistration[] _signals = [];

    public Task WaitForStartAsync(CancellationToken stop)
    {
        _signals =
        [
            .. OfTheTerminal.Select(signal => PosixSignalRegistration.Create(signal, context => context.Cancel = true)),
            PosixSignalRegistration.Create(PosixSignal.SIGTERM, context =>
            {
                context.Cancel = true;
                life.StopApplication();
            }),
        ];
        return Task.CompletedTask;
    }

    public Task StopAsync(CancellationToken stop) => Task.CompletedTask;

    public void Dispose()
    {
        foreach (var signal in _signals)
            signal.Dispose();
    }
}
