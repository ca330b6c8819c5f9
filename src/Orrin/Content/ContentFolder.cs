namespace Orrin;

/// <summary>Finds the packed content: next to the program, or where the build put it.</summary>
public static class ContentFolder
{
    /// <summary>Below the folder in which the program was built. Each configuration has its own, as releases lack the developers'
    /// tools.</summary>
#if DEBUG
    public const string InBuild = "build/content-debug";
#else
    public const string InBuild = "build/content";
#endif

    public static string Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
            foreach (var folder in new[] { "content", InBuild })
                if (File.Exists(Path.Combine(at.FullName, folder, ContentCatalog.FileName)))
                    return Path.Combine(at.FullName, folder);
        throw new DirectoryNotFoundException("there is no packed content: build the solution, or run tools/ContentPacker");
    }
}
