using System.Reflection;

namespace Vellaro.Match3.Datas;

/// <summary>For records that others hold already, when the server sends them again.</summary>
internal static class Fields
{
    public static void Copy<T>(T from, T to) where T : class
    {
        foreach (var field in typeof(T).GetFields(BindingFlags.Instance | BindingFlags.Public))
            field.SetValue(to, field.GetValue(from));
    }
}
