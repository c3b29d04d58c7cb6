using System.Security.Cryptography;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>The documents of one mail. They lie in a folder whose name nobody can guess.</summary>
public sealed class MailPapers
{
    /// <summary>Stands for the realm's address in all that is kept, since the port may be another at the next run.</summary>
    public const string Root = "realm:documents";

    public string Folder = RandomNumberGenerator.GetHexString(32, lowercase: true);

    /// <summary>As JSON, by their name within the folder.</summary>
    public readonly Dictionary<string, string> Documents = [];

    public string FolderAddress() => $"{Root}/{Folder}";

    /// <summary>Answers the document's address, for a summary or another document.</summary>
    public string Add(string name, SharedRecord document)
    {
        Documents[name] = SchemaJson.Write(document);
        return $"{FolderAddress()}/{name}";
    }
}
