namespace Orrin;

/// <summary>A component that accepts attributes without a matching field, such as the parameters of a bound script.</summary>
public interface IOpenFields
{
    /// <summary>`read` returns what the text stands for: a number, true or false, a 'text' in quotes, an asset by its address, or an
    /// object by its path, with ":Component" for one of its components.</summary>
    void SetOpenField(string name, string text, Func<object?> read);
}
