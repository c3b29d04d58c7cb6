using System.IO.Compression;
using System.Security.Cryptography;

namespace DataCenter;

/// <summary>
/// Tables that can be read again one by one while the game runs, if it reads sheets, not blobs. Each value is the hash of the member's name
/// that also makes the ids of messages (`WireModel.Crc`).
/// </summary>
public enum EReloadableLoaderType
{
    None = 0,
    CheatDataLoader = 59906,
    PackageLoader = 37273,
    PackageHubLoader = 23578,
    PagePackageLoader = 23831,
}

/// <summary>What a sheet was like when it was read.</summary>
public sealed class DataSheetVersion
{
    internal DataSheetVersion(string folder, string fileName)
    {
        FileName = fileName;
        FullPathFileName = Path.GetFullPath(Path.Combine(folder, fileName));
        var bytes = File.ReadAllBytes(FullPathFileName);
        FileHashKey = Convert.ToHexString(SHA1.HashData(bytes));
        FileWriteTime = File.GetLastWriteTimeUtc(FullPathFileName);
        using var packed = new MemoryStream();
        using (var deflate = new DeflateStream(packed, CompressionMode.Compress))
            deflate.Write(bytes);

        SerializeXmlData = packed.ToArray();
    }

    public string FileName { get; }
    public string FullPathFileName { get; }
    public DateTime FileWriteTime { get; }

    /// <summary>SHA-1 of the whole file.</summary>
    public string FileHashKey { get; }

    /// <summary>The bytes of the file, compressed with Deflate.</summary>
    public byte[] SerializeXmlData { get; }
}

/// <summary>What the sheets of one reloadable table were like when they were read.</summary>
public sealed class CustomLoaderVersion
{
    internal CustomLoaderVersion(string folder, TableLoader loader) =>
        Version = loader.FindSheets(folder).ToDictionary(name => name, name => new DataSheetVersion(folder, name));

    public IReadOnlyDictionary<string, DataSheetVersion> Version { get; }

    public string HashKey =>
        string.Join('|', Version.Values.OrderBy(sheet => sheet.FileName, StringComparer.Ordinal).Select(sheet => sheet.FileHashKey));

    /// <summary>Whether a sheet has been written or deleted since it was read.</summary>
    public bool CheckModifiedFile() => Version.Values.Any(sheet => File.GetLastWriteTimeUtc(sheet.FullPathFileName) != sheet.FileWriteTime);
}
