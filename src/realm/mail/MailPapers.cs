using System.Security.Cryptography;
using DataCenter;

namespace Realm;

/// <summary>
/// The documents of one mail, such as a report's details. Clients read them over HTTP, in a folder whose name nobody can guess.
/// </summary>
public sealed class MailPapers
{
    /// <summary>Stands for the realm's address in saved mails, since its port may change from run to run.</summary>
    public const string Root = "realm:documents";

    public string Folder = RandomNumberGenerator.GetHexString(32, lowercase: true);

    /// <summary>The documents as JSON, by their name within the folder.</summary>
    public readonly Dictionary<string, string> Documents = [];

    public string FolderAddress() => $"{Root}/{Folder}";

    /// <summary>Adds a document and returns its address, which goes into the mail's summary or another document.</summary>
    public string Add(string name, SharedRecord document)
    {
        Documents[name] = SchemaJson.Write(document);
        return $"{FolderAddress()}/{name}";
    }
}
