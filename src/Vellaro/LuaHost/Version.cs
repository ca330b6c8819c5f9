namespace ZEPHEngine;

/// Three numbers; -1 each until a text of just three gives them.
public class Version
{
    public int Major { get; set; } = -1;
    public int Minor { get; set; } = -1;
    public int Build { get; set; } = -1;

    public Version() { }

    public Version(string verStr)
    {
        if (verStr.Split('.', StringSplitOptions.RemoveEmptyEntries) is [var major, var minor, var build])
            (Major, Minor, Build) = (int.Parse(major), int.Parse(minor), int.Parse(build));
    }

    public override string ToString() => $"{Major}.{Minor}.{Build}";

    /// With ".0" for each part beyond three.
    public string ToDefaultString(int length = 4) => ToString() + string.Concat(Enumerable.Repeat(".0", Math.Max(0, length - 3)));
}

public static class VersionUtility
{
    public static int CompareMajor(Version ver1, Version ver2) => ver1.Major.CompareTo(ver2.Major);
    public static int CompareMinor(Version ver1, Version ver2) => ver1.Minor.CompareTo(ver2.Minor);
    public static int CompareBuild(Version ver1, Version ver2) => ver1.Build.CompareTo(ver2.Build);

    /// 1 when the first is newer, -1 when it is older.
    public static int Compare(Version ver1, Version ver2) =>
        CompareMajor(ver1, ver2) is not 0 and var major ? major
        : CompareMinor(ver1, ver2) is not 0 and var minor ? minor
        : CompareBuild(ver1, ver2);
}
