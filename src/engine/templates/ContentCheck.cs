namespace Engine;

/// <summary>Lets a tool check content files with the game's own readers.</summary>
public static class ContentCheck
{
    /// <summary>Returns all faults in a file of that content folder, and in the templates that it is based on.</summary>
    public static IReadOnlyList<ContentFault> Check(string folder, TemplateSource file, TemplateSources sources)
    {
        var reader = new TemplateReader(sources);
        if (folder == "scenes")
            reader.ReadScene(file);
        else if (IsSettings(folder, file))
            reader.ReadSettings(file);
        else
            reader.ReadTemplate(file);
        return reader.Faults;
    }

    private static bool IsSettings(string folder, TemplateSource file) =>
        folder == "settings"
        || folder == "builtin" && TemplateTypes.Named(file.Root.Name.LocalName, out _)?.Type.IsAssignableTo(typeof(Settings)) == true;
}
