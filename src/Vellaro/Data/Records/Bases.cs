using System.Text.Json.Nodes;

namespace Vellaro.Match3.Datas;

// Hall records are plain classes of public fields. Their JSON keys are the field names, letter for letter.

/// <summary>Base of the requests; on its own, the empty body {}.</summary>
public class SCommonParam;

/// <summary>Base of the answers.</summary>
public class SBaseResult;

/// <summary>The answer to requests that only succeed or fail.</summary>
public class SCommonResult
{
    public int code;
    public JsonNode? data;
    public string? cipher;
    public bool inCd;
    public int cdSeconds;
}

// Scripts find the groups of records under these names.
public class HttpParams;
public class HttpResults;
public class HttpDatas;
public class HttpGiftData;
public class NetDatas;
public class WSServerDatas;
public class ChatDatas;
public class ConfigDatas;
