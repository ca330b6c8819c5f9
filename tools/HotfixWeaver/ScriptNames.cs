using System.Text;
using Mono.Cecil;

namespace HotfixWeaver;

/// <summary>The list of what scripts may use. The program must keep it, as nothing else here shows who depends on a name. Each type has
/// its own line, and its members follow: `Name` can be read, `Name=` also set, `Name(int,?bool)` called with one or two
/// arguments, and `Name:3` is a value of an enumeration.</summary>
internal sealed class ScriptNames(ModuleDefinition module, string file)
{
    private const int Width = 130;

    private static readonly Dictionary<string, string> Short = new()
    {
        ["Boolean"] = "bool", ["Byte"] = "byte", ["Double"] = "double", ["Int16"] = "short", ["Int32"] = "int", ["Int64"] = "long",
        ["Object"] = "object", ["Single"] = "float", ["String"] = "string", ["UInt32"] = "uint", ["UInt64"] = "ulong",
    };

    /// <summary>Reports what is missing or different, as errors of the build. What is new does no harm.</summary>
    public bool Check()
    {
        var isKept = true;
        foreach (var (line, name, members) in Read())
        {
            if (Find(name) is not { } type)
            {
                if (members.Length == 0)
                    Report(line, $"{name} is gone");
                continue;
            }
            var now = MembersOf(type).ToLookup(NameOf);
            foreach (var member in members)
                if (!now[NameOf(member)].Any())
                    Report(line, $"{name}.{NameOf(member)} is gone");
                else if (Ways(member).Except(now[NameOf(member)].SelectMany(Ways)).Any())
                    Report(line, $"{name}.{member} has become {string.Join(" or ", now[NameOf(member)].Distinct())}");
        }
        return isKept;

        void Report(int line, string what)
        {
            isKept = false;
            Console.Error.WriteLine($"{file}({line}): error SCRIPTS: {what}. Scripts rely on it; docs/architecture.md says what to do");
        }
    }

    /// <summary>Writes the listed names as they are now, without those that are gone.</summary>
    public void Renew()
    {
        var list = new StringBuilder();
        foreach (var head in File.ReadLines(file).TakeWhile(text => text.StartsWith('#')))
            list.Append(head).Append('\n');
        foreach (var entry in Read().GroupBy(entry => entry.Type).OrderBy(entry => entry.Key, StringComparer.Ordinal))
        {
            if (Find(entry.Key) is not { } type)
                continue;
            list.Append(entry.Key);
            var (names, room) = (entry.SelectMany(e => e.Members).Select(NameOf).ToHashSet(), 0);
            foreach (var member in MembersOf(type).Where(member => names.Contains(NameOf(member))).Distinct().Order(StringComparer.Ordinal))
            {
                if (room < member.Length)
                {
                    list.Append("\n ");
                    room = Width;
                }
                list.Append(' ').Append(member);
                room -= member.Length + 1;
            }
            list.Append('\n');
        }
        File.WriteAllText(file, list.ToString());
    }

    private IEnumerable<(int Line, string Type, string[] Members)> Read()
    {
        var type = "";
        foreach (var (i, text) in File.ReadLines(file).Index())
            if (text.StartsWith(' '))
                yield return (i + 1, type, text.Split(' ', StringSplitOptions.RemoveEmptyEntries));
            else if (text != "" && !text.StartsWith('#'))
                yield return (i + 1, type = text, []);
    }

    private TypeDefinition? Find(string name) => module.GetType(name.Replace('+', '/')) is { } type && !IsHidden(type) ? type : null;

    /// <summary>Including what the type inherits from others of the game.</summary>
    private IEnumerable<string> MembersOf(TypeDefinition? type)
    {
        for (; type?.Module == module; type = type.BaseType?.Resolve())
        {
            foreach (var field in type.Fields.Where(f => (f.IsPublic || Has(f, "FieldAttribute")) && !f.IsSpecialName && !IsHidden(f)))
                yield return field.Name + (type.IsEnum ? $":{field.Constant}" : field.IsInitOnly || field.IsLiteral ? "" : "=");
            foreach (var property in type.Properties.Where(p => (p.GetMethod ?? p.SetMethod).IsPublic && !IsHidden(p)))
                yield return property.Name + (property.SetMethod?.IsPublic == true ? "=" : "");
            foreach (var each in type.Events.Where(e => e.AddMethod.IsPublic))
                yield return each.Name;
            foreach (var method in type.Methods.Where(m => m.IsPublic && !m.IsSpecialName && !IsHidden(m)))
                yield return $"{method.Name}({string.Join(',', method.Parameters.Select(p => (p.IsOptional ? "?" : "") + TextOf(p.ParameterType)))})";
        }
    }

    private static string NameOf(string member) => member.Split('(', '=', ':')[0];

    /// <summary>All that a script can do with the member: set it or only read it, call it with or without the last arguments.</summary>
    private static IEnumerable<string> Ways(string member)
    {
        yield return member.Replace("?", "");
        if (member.EndsWith('='))
            yield return member[..^1];
        for (var at = member.LastIndexOf('?'); at > 0; at = member.LastIndexOf('?'))
        {
            member = member[..(member[at - 1] == ',' ? at - 1 : at)] + ")";
            yield return member.Replace("?", "");
        }
    }

    private static string TextOf(TypeReference type) => type switch
    {
        ByReferenceType by => TextOf(by.ElementType) + "&",
        ArrayType array => TextOf(array.ElementType) + (array.Rank == 1 ? "[]" : "[,]"),
        GenericInstanceType made => $"{made.Name.Split('`')[0]}<{string.Join(',', made.GenericArguments.Select(TextOf))}>",
        IModifierType changed => TextOf(changed.ElementType),
        _ => Short.GetValueOrDefault(type.Name, type.Name),
    };

    private static bool IsHidden(ICustomAttributeProvider member) => Has(member, "HiddenFromScriptsAttribute");

    private static bool Has(ICustomAttributeProvider member, string attribute) =>
        member.HasCustomAttributes && member.CustomAttributes.Any(a => a.AttributeType.Name == attribute);
}
