namespace DataCenter;

/// <summary>Something that has the design tables. Generated extensions give it a property for each table.</summary>
public interface IDataTables
{
    DataTables Tables { get; }
}

/// <summary>All design tables of the game, with a property for each. They are read from three blobs or from sheets.</summary>
public sealed partial class DataTables : IDataTables
{
    /// <summary>The address of the built-in blob, which the game can read before any asset is loaded.</summary>
    public const string DataCenterBuiltInAddress = "DataCenterBuiltIn";
    public const string DataCenterCookedAddress = "Assets/DataCenter/DataCenterCooked.bytes";
    public const string DataCenterStringAddress = "Assets/DataCenter/DataCenterString.bytes";

    private bool _holdsOneLanguage;

    public DataTables(string dataSheetPath = "") => CustomLoaders = new CustomLoaders(dataSheetPath);

    public CustomLoaders CustomLoaders { get; private set; }

    DataTables IDataTables.Tables => this;

    /// <summary>Reads all three blobs from the folder to which `cook` writes them, and makes these the tables that rows refer to.</summary>
    public static DataTables Load(string folder)
    {
        var tables = new DataTables();
        DataContext.Tables = tables;
        tables._holdsOneLanguage = DataContext.Language is not null;
        foreach (var blob in Enum.GetValues<Blob>())
            BlobFile.Read(File.ReadAllBytes(PathOf(folder, blob)), tables.Of(blob));

        return tables.InitializeCustomLoaderOnly() ? tables : throw new InvalidDataException(tables.CustomLoaders.ErrorMessage);
    }

    /// <summary>Returns the path of a blob in a folder of cooked data.</summary>
    public static string PathOf(string folder, Blob blob) =>
        Path.Combine(folder, $"DataCenter{(blob == Blob.BuiltIn ? "BuiltIn" : blob)}.bytes");

    public bool DeserializeBuiltInUI(ReadOnlyMemory<byte> bytes) => Deserialize(bytes, Blob.BuiltIn);

    public bool DeserializeCommon(ReadOnlyMemory<byte> bytes) => Deserialize(bytes, Blob.Cooked);

    public bool DeserializeString(ReadOnlyMemory<byte> bytes) => Deserialize(bytes, Blob.String);

    /// <summary>
    /// Returns a blob with the tables that are loaded. Throws if text rows hold only one language, since the others would be lost.
    /// </summary>
    public byte[] Serialize(Blob blob) =>
        DataContext.Language is null && !_holdsOneLanguage
            ? BlobFile.Write(Of(blob))
            : throw new InvalidOperationException("No language may be set while design data is written.");

    /// <summary>Runs the custom loaders of all tables, once all blobs are read.</summary>
    public bool InitializeCustomLoaderOnly()
    {
        if (CustomLoaders.LoadCustomLoadersOnly())
            return true;

        DataContext.LogError($"[DataManager]{CustomLoaders.ErrorMessage}");
        return false;
    }

    /// <summary>Reads every table from the sheets in a folder instead of the blobs.</summary>
    public bool InitializeWithCustomLoader(string dataSheetPath, out IReadOnlyList<Finding> faults)
    {
        CustomLoaders = new CustomLoaders(dataSheetPath);
        _holdsOneLanguage = DataContext.Language is not null;
        return CustomLoaders.Load(out faults);
    }

    /// <summary>Returns the loaders of all tables, in the order of the tables' numbers.</summary>
    public IReadOnlyList<TableLoader> GetLoaders() => CustomLoaders.Loaders.All;

    /// <summary>
    /// Returns the first node of this type that meets the condition; null when there is none. Only the first table with such nodes is
    /// searched.
    /// </summary>
    public T? FindFirstNode<T>(Predicate<T> condition)
        where T : Node
    {
        foreach (var loader in CustomLoaders.Loaders.All)
        {
            if (NodeTree.Holds(loader.RootType, typeof(T)))
                return NodeTree.FindFirst(loader.AnyRoot, condition);
        }

        return null;
    }

    private bool Deserialize(ReadOnlyMemory<byte> bytes, Blob blob)
    {
        _holdsOneLanguage |= DataContext.Language is not null;
        try
        {
            BlobFile.Read(bytes, Of(blob));
            return true;
        }
        catch (InvalidDataException e)
        {
            DataContext.LogError(e.Message);
            return false;
        }
    }

    private TableLoader[] Of(Blob blob) => Array.FindAll(CustomLoaders.Loaders.All, loader => loader.Blob == blob);
}
