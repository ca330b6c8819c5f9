using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orrin.Lua;

/// <summary>`rapidjson` for scripts: `decode(text)`, `encode(value[, { pretty = true }])`, `null`, `array(t)`, `object(t)`.
/// A null in an object reads as an absent key; in an array it is `null`, so that positions are kept. Keys are written in
/// sorted order. An empty table is an object unless `array` marked it.</summary>
internal sealed class JsonModule
{
    private const int DeepestNesting = 64;
    private static readonly nint Null = 0x0F1A12;

    private readonly int _array;
    private readonly int _object;

    private JsonModule(nint l)
    {
        _array = NewMark(l);
        _object = NewMark(l);
    }

    public static void Push(LuaEnv env)
    {
        var l = env.State;
        var module = env.Json = new JsonModule(l);
        env.PushModule(l,
            ("decode", module.Decode),
            ("encode", module.Encode),
            ("array", state => Mark(state, module._array)),
            ("object", state => Mark(state, module._object)));
        Api.PushPointer(l, Null);
        Api.RawSet(l, -2, "null");
    }

    internal void Push(nint l, JsonNode value)
    {
        var reader = new Utf8JsonReader(JsonSerializer.SerializeToUtf8Bytes(value), new JsonReaderOptions { MaxDepth = DeepestNesting });
        reader.Read();
        Read(l, ref reader);
    }

    internal JsonNode? NodeAt(nint l, int i)
    {
        using var stream = new MemoryStream();
        using (var writer = new Utf8JsonWriter(stream))
            Write(l, i < 0 ? Api.Top(l) + i + 1 : i, writer, 0);
        return JsonNode.Parse(stream.ToArray());
    }

    private static int NewMark(nint l)
    {
        Api.NewTable(l);
        return Api.Reference(l);
    }

    private static int Mark(nint l, int mark)
    {
        if (Api.Kind(l, 1) != LuaKind.Table)
        {
            Api.SetTop(l, 0);
            Api.NewTable(l);
        }
        Api.SetTop(l, 1);
        Api.RawGet(l, Api.Registry, mark);
        Api.SetMetatable(l, 1);
        return 1;
    }

    private int Decode(nint l)
    {
        if (Api.Kind(l, 1) != LuaKind.String)
            throw new LuaException($"decode needs a text, got {ObjectTranslator.Describe(l, 1)}");
        var reader = new Utf8JsonReader(Api.ToBytes(l, 1),
            new JsonReaderOptions { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip, MaxDepth = DeepestNesting });
        reader.Read();
        Read(l, ref reader);
        while (reader.Read())
        {
        }
        return 1;
    }

    private void Read(nint l, ref Utf8JsonReader reader)
    {
        Api.NeedStack(l, 8);
        switch (reader.TokenType)
        {
            case JsonTokenType.StartObject:
                Api.NewTable(l);
                while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                {
                    Api.Push(l, reader.GetString());
                    reader.Read();
                    if (reader.TokenType == JsonTokenType.Null)
                    {
                        Api.Pop(l);
                        continue;
                    }
                    Read(l, ref reader);
                    Api.RawSet(l, -3);
                }
                break;
            case JsonTokenType.StartArray:
                Api.NewTable(l);
                var count = 0;
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                {
                    Read(l, ref reader);
                    Api.RawSet(l, -2, ++count);
                }
                if (count == 0)
                {
                    Api.RawGet(l, Api.Registry, _array);
                    Api.SetMetatable(l, -2);
                }
                break;
            case JsonTokenType.String:
                Api.Push(l, reader.GetString());
                break;
            case JsonTokenType.Number when reader.TryGetInt64(out var n):
                Api.Push(l, n);
                break;
            case JsonTokenType.Number:
                Api.Push(l, reader.GetDouble());
                break;
            case JsonTokenType.True or JsonTokenType.False:
                Api.Push(l, reader.GetBoolean());
                break;
            default:
                Api.PushPointer(l, Null);
                break;
        }
    }

    private int Encode(nint l)
    {
        var pretty = false;
        if (Api.Kind(l, 2) == LuaKind.Table)
        {
            Api.Push(l, "pretty");
            Api.RawGet(l, 2);
            pretty = Api.ToBoolean(l, -1);
        }
        using var stream = new MemoryStream();
        using (var writer = new Utf8JsonWriter(stream, new JsonWriterOptions { Indented = pretty, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
            Write(l, 1, writer, 0);
        Api.Push(l, stream.GetBuffer().AsSpan(0, (int)stream.Length));
        return 1;
    }

    private void Write(nint l, int i, Utf8JsonWriter writer, int depth)
    {
        Api.NeedStack(l, 8);
        switch (Api.Kind(l, i))
        {
            case <= LuaKind.Nil:
            case LuaKind.Pointer:
                writer.WriteNullValue();
                break;
            case LuaKind.Boolean:
                writer.WriteBooleanValue(Api.ToBoolean(l, i));
                break;
            case LuaKind.Number when Api.IsInteger(l, i):
                writer.WriteNumberValue(Api.ToInteger(l, i));
                break;
            case LuaKind.Number:
                writer.WriteNumberValue(Api.ToNumber(l, i));
                break;
            case LuaKind.String:
                writer.WriteStringValue(Api.ToBytes(l, i));
                break;
            case LuaKind.Table when depth == DeepestNesting:
                throw new LuaException("the table is nested too deep for JSON, or contains itself");
            case LuaKind.Table when IsArray(l, i):
                writer.WriteStartArray();
                for (var n = 1; n <= Api.RawLength(l, i); n++)
                {
                    Api.RawGet(l, i, n);
                    Write(l, Api.Top(l), writer, depth + 1);
                    Api.Pop(l);
                }
                writer.WriteEndArray();
                break;
            case LuaKind.Table:
                writer.WriteStartObject();
                foreach (var (name, isText) in KeysOf(l, i))
                {
                    writer.WritePropertyName(name);
                    if (isText)
                        Api.Push(l, name);
                    else
                        Api.Push(l, long.Parse(name));
                    Api.RawGet(l, i);
                    Write(l, Api.Top(l), writer, depth + 1);
                    Api.Pop(l);
                }
                writer.WriteEndObject();
                break;
            case LuaKind.Userdata when ObjectTranslator.ObjectAt(l, i) is Enum value:
                writer.WriteNumberValue(Convert.ToInt64(value));
                break;
            default:
                throw new LuaException($"JSON has no form for {ObjectTranslator.Describe(l, i)}");
        }
    }

    private bool IsArray(nint l, int i)
    {
        if (Api.PushMetatable(l, i))
        {
            Api.RawGet(l, Api.Registry, _array);
            Api.RawGet(l, Api.Registry, _object);
            var (isArray, isObject) = (Api.RawEqual(l, -2, -3), Api.RawEqual(l, -1, -3));
            Api.Pop(l, 3);
            if (isArray || isObject)
                return isArray;
        }
        return Api.RawLength(l, i) > 0 && !HasOtherKeys(l, i);
    }

    private static bool HasOtherKeys(nint l, int i)
    {
        var count = 0;
        Api.PushNil(l);
        while (Api.Next(l, i))
        {
            count++;
            Api.Pop(l);
        }
        return count != Api.RawLength(l, i);
    }

    private static List<(string Name, bool IsText)> KeysOf(nint l, int i)
    {
        var keys = new List<(string, bool)>();
        Api.PushNil(l);
        while (Api.Next(l, i))
        {
            keys.Add(Api.Kind(l, -2) switch
            {
                LuaKind.String => (Api.ToText(l, -2), true),
                LuaKind.Number when Api.IsInteger(l, -2) => (Api.ToInteger(l, -2).ToString(), false),
                _ => throw new LuaException($"JSON has no form for the key {ObjectTranslator.Describe(l, -2)}"),
            });
            Api.Pop(l);
        }
        keys.Sort((a, b) => string.CompareOrdinal(a.Item1, b.Item1));
        return keys;
    }
}
