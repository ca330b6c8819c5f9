using System.Text.RegularExpressions;

namespace Orrin.Lua;

internal enum PbType
{
    Double, Float, Int32, Int64, UInt32, UInt64, SInt32, SInt64, Fixed32, Fixed64, SFixed32, SFixed64, Bool, String, Bytes, Named,
}

internal sealed class PbField
{
    public required string Name;
    public required int Number;
    public required PbType Type;

    /// <summary>The message or enumeration, as written in the schema.</summary>
    public string TypeName = "";
    public bool IsRepeated;

    /// <summary>An absent value stays absent instead of reading as 0 or an empty string.</summary>
    public bool IsOptional;

    /// <summary>A map is a repeated message of key and value.</summary>
    public bool IsMap;
    public PbMessage? Message;
    public PbEnum? Enum;

    /// <summary>0 for variable-length numbers, 1 for eight bytes, 5 for four bytes, 2 for length-prefixed bytes.</summary>
    public int Wire => Message != null ? 2 : Type switch
    {
        PbType.Double or PbType.Fixed64 or PbType.SFixed64 => 1,
        PbType.Float or PbType.Fixed32 or PbType.SFixed32 => 5,
        PbType.String or PbType.Bytes => 2,
        _ => 0,
    };
}

internal sealed class PbMessage(string name)
{
    public string Name { get; } = name;
    public List<PbField> Fields { get; } = [];
    public Dictionary<int, PbField> ByNumber { get; } = [];
}

internal sealed class PbEnum
{
    public Dictionary<string, int> Numbers { get; } = [];
    public Dictionary<int, string> Names { get; } = [];
}

/// <summary>Message types read from the text of a schema file.</summary>
internal sealed partial class PbSchema
{
    private static readonly Dictionary<string, PbType> Scalars =
        Enum.GetValues<PbType>().Where(t => t != PbType.Named).ToDictionary(t => t.ToString().ToLowerInvariant());

    private readonly Dictionary<string, PbMessage> _messages = [];
    private readonly Dictionary<string, PbEnum> _enums = [];
    private string[] _words = [];
    private int _at;

    public PbMessage Find(string name) =>
        _messages.GetValueOrDefault(name.TrimStart('.')) ?? throw new LuaException($"no message type {name} was loaded");

    public void Load(string text)
    {
        _words = [.. Words().Matches(Comments().Replace(text, " ")).Select(m => m.Value)];
        _at = 0;
        var package = "";
        while (_at < _words.Length)
            switch (Next())
            {
                case "package":
                    package = Next() + ".";
                    Skip(";");
                    break;
                case "message":
                    ReadMessage(package);
                    break;
                case "enum":
                    ReadEnum(package);
                    break;
                case "service":
                    SkipBlock();
                    break;
                case ";":
                    break;
                default:
                    Skip(";");
                    break;
            }
        foreach (var message in _messages.Values)
            foreach (var field in message.Fields)
                if (field is { Type: PbType.Named, Message: null, Enum: null })
                    Resolve(message, field);
    }

    private PbMessage ReadMessage(string scope)
    {
        var message = new PbMessage(scope + Next());
        _messages[message.Name] = message;
        Expect("{");
        ReadFields(message);
        return message;
    }

    private void ReadFields(PbMessage message)
    {
        while (true)
            switch (Next())
            {
                case "}":
                    return;
                case "message":
                    ReadMessage(message.Name + ".");
                    break;
                case "enum":
                    ReadEnum(message.Name + ".");
                    break;
                case "oneof":
                    Next();
                    Expect("{");
                    var before = message.Fields.Count;
                    ReadFields(message);
                    foreach (var field in message.Fields.Skip(before))
                        field.IsOptional = true;
                    break;
                case "option" or "reserved" or "extensions":
                    Skip(";");
                    break;
                case ";":
                    break;
                case "repeated":
                    Add(message, ReadField(Next())).IsRepeated = true;
                    break;
                case "optional" or "required":
                    Add(message, ReadField(Next())).IsOptional = true;
                    break;
                case "map":
                    ReadMap(message);
                    break;
                case var type:
                    Add(message, ReadField(type));
                    break;
            }
    }

    private PbField ReadField(string type)
    {
        var name = Next();
        Expect("=");
        var number = int.Parse(Next());
        Skip(";");
        return NewField(type, name, number);
    }

    private static PbField NewField(string type, string name, int number) => new()
    {
        Name = name,
        Number = number,
        Type = Scalars.GetValueOrDefault(type, PbType.Named),
        TypeName = type,
    };

    private void ReadMap(PbMessage message)
    {
        Expect("<");
        var key = Next();
        Expect(",");
        var value = Next();
        Expect(">");
        var field = Add(message, ReadField(""));
        (field.IsMap, field.IsRepeated) = (true, true);
        field.Message = new PbMessage($"{message.Name}.{field.Name}");
        Add(field.Message, NewField(key, "key", 1));
        Add(field.Message, NewField(value, "value", 2));
        _messages[field.Message.Name + " entry"] = field.Message;
    }

    private static PbField Add(PbMessage message, PbField field)
    {
        message.Fields.Add(field);
        if (!message.ByNumber.TryAdd(field.Number, field))
            throw new LuaException($"{message.Name} has two fields with the number {field.Number}");
        return field;
    }

    private void ReadEnum(string scope)
    {
        var members = _enums[scope + Next()] = new PbEnum();
        Expect("{");
        for (var name = Next(); name != "}"; name = Next())
        {
            if (name is "option" or "reserved")
            {
                Skip(";");
                continue;
            }
            Expect("=");
            var number = int.Parse(Next());
            members.Numbers[name] = number;
            members.Names.TryAdd(number, name);
            Skip(";");
        }
    }

    /// <summary>Names are looked up from the message's own scope outwards.</summary>
    private void Resolve(PbMessage message, PbField field)
    {
        var name = field.TypeName.TrimStart('.');
        for (var scope = message.Name; ; scope = scope[..Math.Max(0, scope.LastIndexOf('.'))])
        {
            var full = scope == "" ? name : $"{scope}.{name}";
            if (_messages.TryGetValue(full, out field.Message) || _enums.TryGetValue(full, out field.Enum))
                return;
            if (scope == "")
                throw new LuaException($"{message.Name}.{field.Name}: there is no type {field.TypeName}");
        }
    }

    private string Next() => _at < _words.Length ? _words[_at++] : throw new LuaException("the schema ends too early");

    private void Expect(string word)
    {
        if (Next() is var found && found != word)
            throw new LuaException($"the schema has '{found}' after '{string.Join(' ', _words[Math.Max(0, _at - 5)..(_at - 1)])}' where '{word}' belongs");
    }

    private void Skip(string word)
    {
        while (Next() != word)
        {
        }
    }

    private void SkipBlock()
    {
        Skip("{");
        for (var depth = 1; depth > 0;)
            depth += Next() switch { "{" => 1, "}" => -1, _ => 0 };
    }

    [GeneratedRegex(@"//[^\n]*|/\*.*?\*/", RegexOptions.Singleline)]
    private static partial Regex Comments();

    [GeneratedRegex(@"""[^""]*""|'[^']*'|-?[\w.]+|\S")]
    private static partial Regex Words();
}
