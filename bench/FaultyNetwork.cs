using System.Net;

namespace Vellaro.Bench;

/// <summary>Stands between client and server and spoils one exchange in five.</summary>
internal sealed class FaultyNetwork(Random random, TimeProvider clock) : WatchedNetwork
{
    private const int OneIn = 5;
    private const int LongestDelay = 20;

    public int Faults { get; private set; }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        var fault = random.Next(OneIn) == 0 ? random.Next(1, 6) : 0;
        Faults += fault == 0 ? 0 : 1;
        if (fault == 1)
            throw new HttpRequestException("lost on the way there");
        var response = await Pass(request);
        switch (fault)
        {
            case 2:
                throw new HttpRequestException("lost on the way back");
            case 3:
                await Task.Delay(TimeSpan.FromSeconds(random.Next(1, LongestDelay)), clock, stop);
                return response;
            case 4:
                return await Pass(request);
            case 5:
                var body = await response.Content.ReadAsStringAsync(stop);
                return random.Next(2) == 0 ? new(HttpStatusCode.BadGateway) : new(HttpStatusCode.OK) { Content = new StringContent(body[..(body.Length / 2)]) };
            default:
                return response;
        }
    }
}
