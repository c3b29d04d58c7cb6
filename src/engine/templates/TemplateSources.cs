using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>One parsed file of templates, scenes or settings.</summary>
public sealed record TemplateSource(string Name, string File, XElement Root)
{
    /// <summary>
    /// Whether the file is only there for others to be based on, and need not be complete. Its name, or its folder's name, then begins with
    /// an underscore.
    /// </summary>
    public bool IsPart => File.Replace('\\', '/').Contains("/_");

    public static TemplateSource Load(string name, string file)
    {
        try
        {
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete);
            using var reader = XmlReader.Create(
                stream,
                new XmlReaderSettings
                {
                    IgnoreComments = true,
                    IgnoreProcessingInstructions = true,
                    IgnoreWhitespace = true,
                }
            );
            return new TemplateSource(name, file, XElement.Load(reader, LoadOptions.SetLineInfo));
        }
        catch (XmlException e)
        {
            throw new ContentException(new ContentFault(file, e.LineNumber, e.LinePosition, e.Message));
        }
    }
}

/// <summary>A content file that cannot be read at all.</summary>
public sealed class ContentException(ContentFault fault) : Exception(fault.ToString())
{
    public ContentFault Fault { get; } = fault;
}

/// <summary>Finds what content files refer to: in the running game, or in the folder that `cook` checks.</summary>
public abstract class TemplateSources
{
    /// <summary>Returns the template of that name or address; null when there is none.</summary>
    public abstract TemplateSource? Find(string name);

    /// <summary>Whether there is an asset of that class and address.</summary>
    public virtual bool HasAsset(Type type, string address) => true;

    public virtual bool HasRow(string table, string key) => true;
}
