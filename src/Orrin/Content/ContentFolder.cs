namespace Orrin;

/// Finds the packed content: next to the program, or in "build/content" of the folder in which the program was built.
public static class ContentFolder
{
    public static string Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
            foreach (var folder in new[] { "content", Path.Combine("build", "content") })
                if (File.Exists(Path.Combine(at.FullName, folder, ContentCatalog.FileName)))
                    return Path.Combine(at.FullName, folder);
        throw new DirectoryNotFoundException("there is no packed content: build the solution, or run tools/ContentPacker");
    }
}
