namespace ZEPHEngine;

/// <summary>"1.2.3". Text with any other number of parts ranks below every real version.</summary>
public class Version
{
    public int Major = -1, Minor = -1, Build = -1;

    public Version() { }

    /// <exception cref="FormatException">One of the three parts isn't a number.</exception>
    public Version(string verStr)
    {
        if (verStr.Split('.', StringSplitOptions.RemoveEmptyEntries) is [var major, var minor, var build])
            (Major, Minor, Build) = (int.Parse(major), int.Parse(minor), int.Parse(build));
    }

    public override string ToString() => $"{Major}.{Minor}.{Build}";
    public string ToDefaultString(int length = 4) => ToString() + string.Concat(Enumerable.Repeat(".0", Math.Max(0, length - 3)));
}

/// <summary>1 when the first is newer, -1 when it is older.</summary>
public static class VersionUtility
{
    public static int CompareMajor(Version ver1, Version ver2) => Math.Sign(ver1.Major.CompareTo(ver2.Major));
    public static int CompareMinor(Version ver1, Version ver2) => Math.Sign(ver1.Minor.CompareTo(ver2.Minor));
    public static int CompareBuild(Version ver1, Version ver2) => Math.Sign(ver1.Build.CompareTo(ver2.Build));

    public static int Compare(Version ver1, Version ver2) =>
        CompareMajor(ver1, ver2) is not 0 and var major ? major
        : CompareMinor(ver1, ver2) is not 0 and var minor ? minor : CompareBuild(ver1, ver2);
}
