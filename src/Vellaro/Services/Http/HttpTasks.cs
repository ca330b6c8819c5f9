namespace Vellaro.Tools;

/// <summary>For the game's own requests: a server's refusal is final, and only network failures are retried.</summary>
public class BestHttpTask(HttpOrder order, Dictionary<string, string> headerDict, Action<long>? onHttpFinish)
    : BaseHttpTask(order, headerDict, onHttpFinish)
{
    private const int NotModified = 304;

    protected override int TimerRetryDuration => 12;
    protected override int RequestTimeout => 8;
    protected override bool HasContent => !Order.HasQuery;
    protected override bool HasContentType => Order.Method != HttpMethods.HEAD && Order.ResultType == HttpResultType.Json;

    protected override void HandleRequest(HttpExchange exchange)
    {
        switch (exchange.State)
        {
            case ExchangeState.ConnectionTimedOut:
                TimeOut(ResponseErrorCode_Timeout, "Connection Timed Out!");
                break;
            case ExchangeState.TimedOut:
                TimeOut(ResponseErrorCode_ProcessTimeout, "Processing the request Time Out");
                break;
            case ExchangeState.ConnectionFailed:
            // A reply that says "200" but breaks off isn't a success.
            case ExchangeState.ReplyFailed when IsSuccess(exchange.Status):
                HandleRetry(ResponseErrorCode_Error, exchange.Error);
                break;
            case var _ when exchange.Status == BadGateway:
                HandleRetry(BadGateway, exchange.Error);
                break;
            case ExchangeState.ReplyFailed:
                Fail(exchange.Status, "Error", exchange);
                break;
            case var _ when !IsSuccess(exchange.Status):
                Fail(exchange.Status, "RespError", exchange);
                break;
            case var _ when Order.Method is HttpMethods.HEAD or HttpMethods.GET_HEAD:
                InvokeWithHeaders(exchange, values => values);
                break;
            default:
                InvokeFinishAction(exchange);
                break;
        }
    }

    private static bool IsSuccess(int status) => status is >= 200 and <= 299 or NotModified;

    private void TimeOut(int code, string what) =>
        HandleRetry(code, $"[{Order.Prefix}] {what}  Duration:{GetTimeDuration().Duration}   Seq:{Seq}  Code:{code}\n{Url}");
}

/// <summary>An alternative for scripts: it waits longer for an answer, and also retries after a server's refusal.</summary>
public class OrrinHttpTask(HttpOrder order, Dictionary<string, string> headerDict, Action<long>? onHttpFinish)
    : BaseHttpTask(order, headerDict, onHttpFinish)
{
    protected override int TimerRetryDuration => 8;
    protected override int RequestTimeout => 60;
    protected override bool HasContent => !Order.HasQuery;
    protected override bool HasContentType => Order.Method != HttpMethods.HEAD;

    protected override void Complete(HttpRequestMessage request) => request.Headers.ExpectContinue = HasContent;

    protected override void HandleRequest(HttpExchange exchange)
    {
        var status = exchange.Status;
        switch (exchange.State)
        {
            case ExchangeState.Finished when status is >= 200 and <= 299:
                if (Order.Method is HttpMethods.HEAD or HttpMethods.GET_HEAD)
                    InvokeWithHeaders(exchange, values => string.Join(", ", values));
                else
                    InvokeFinishAction(exchange);
                break;
            case ExchangeState.Finished when status < 400:
                Fail(status, "RespError", exchange);
                break;
            case ExchangeState.Finished:
                HandleRetry(status, $"HttpError  Seq:{Seq}  Code:{status}  ProtocolError");
                break;
            case ExchangeState.ReplyFailed:
                HandleRetry(status, $"HttpError  Seq:{Seq}  Code:{status}  DataProcessingError");
                break;
            default:
                HandleRetry(status, $"NetworkError  Seq:{Seq}  Code:{status}  ConnectionError");
                break;
        }
    }
}
