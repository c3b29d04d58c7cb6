namespace DataCenter;

/// <summary>Holds two objects for each table: its loader, which has the rows, and its custom loader.</summary>
public sealed partial class CustomLoaders
{
    private readonly Dictionary<EReloadableLoaderType, CustomLoaderVersion> _versions = [];

    /// <summary>Makes an empty set of tables. They can then be read from blobs, or from the sheets in the folder `dataSheetPath`.</summary>
    public CustomLoaders(string dataSheetPath = "")
    {
        DataSheetPath = dataSheetPath;
        Loaders = new DataLoaders();
        All = Create();
    }

    public event EventHandler<CustomLoaders>? OnLoadingComplete;

    public string DataSheetPath { get; }

    public DataLoaders Loaders { get; }

    /// <summary>Why the last load failed; empty when it went well.</summary>
    public string ErrorMessage { get; private set; } = "";

    /// <summary>The asset addresses that the sheets of the last load contain, with their positions in the files.</summary>
    public IReadOnlyList<(string Address, Finding Place)> AssetAddresses { get; private set; } = [];

    internal AbstractCustomLoader[] All { get; }

    /// <summary>
    /// Reads every table from its sheets and checks the references between them. Reports all faults at once, not only the first.
    /// </summary>
    public bool Load(out IReadOnlyList<Finding> faults)
    {
        var findings = new List<Finding>();
        var columns = new SheetColumns();
        var formulas = FormulaBook.Read(Path.Combine(DataSheetPath, FormulaBook.FileName), findings);
        Parallel.ForEach(
            Loaders.All,
            loader =>
            {
                var found = new List<Finding>();
                var met = new SheetColumns();
                loader.Load(DataSheetPath, formulas, found, met);
                lock (findings)
                {
                    findings.AddRange(found);
                    columns.Add(met);
                }
            }
        );
        columns.CheckReferences(findings);
        // The checks below search in other tables, so they only run when those tables are loaded.
        if (Loaders.All.All(loader => loader.Blob == Blob.Cooked || loader.AnyRoot is not null))
            columns.CheckTexts(Loaders, findings);

        if (Loaders.All.All(loader => loader.AnyRoot is not null))
            columns.CheckStuffs(Loaders, findings);

        AssetAddresses = [.. columns.Assets];
        if (findings.Count == 0 && !LoadCustomLoadersOnly())
            findings.Add(new Finding(DataSheetPath, 0, 0, ErrorMessage));

        findings.Sort();
        faults = findings;
        ErrorMessage = string.Join(", ", findings);
        if (findings.Count > 0)
            return false;

        Remember(Loaders.All);
        return true;
    }

    /// <summary>Returns the version of a reloadable table's sheets that was last read; null if none was read yet.</summary>
    public CustomLoaderVersion? GetVersion(EReloadableLoaderType type) => _versions.GetValueOrDefault(type);

    /// <summary>
    /// Reads those reloadable tables again whose sheets have changed. Returns false when one of them has a fault; then all tables stay as
    /// they were.
    /// </summary>
    public bool ReloadModified() => Reload(Loaders.All.Where(loader => GetVersion(TypeOf(loader))?.CheckModifiedFile() == true).ToList());

    /// <summary>Runs the custom loaders of all tables, whose rows must already be loaded.</summary>
    public bool LoadCustomLoadersOnly()
    {
        ErrorMessage = Finish(All);
        if (ErrorMessage.Length > 0)
            return false;

        OnLoadingComplete?.Invoke(null, this);
        return true;
    }

    /// <summary>
    /// Reads these tables again from their sheets. If one of them has a fault, all stay as they were, and this returns false.
    /// </summary>
    public bool Reload(params IEnumerable<TableLoader> tables)
    {
        var changing = All.Where(loader => tables.Contains(loader.AnyLoader)).ToList();
        var before = changing.ConvertAll(loader => loader.AnyLoader.AnyRoot);
        var findings = new List<Finding>();
        var columns = new SheetColumns();
        var formulas = FormulaBook.Read(Path.Combine(DataSheetPath, FormulaBook.FileName), findings);
        foreach (var loader in changing)
            loader.AnyLoader.Load(DataSheetPath, formulas, findings, columns);

        columns.CheckReferences(findings);
        ErrorMessage = findings.Count > 0 ? string.Join(", ", findings.Order()) : Finish(changing);
        if (ErrorMessage.Length == 0)
        {
            Remember(tables);
            return true;
        }

        for (var i = 0; i < changing.Count; i++)
            changing[i].AnyLoader.Restore(before[i]);

        Finish(changing);
        return false;
    }

    private static EReloadableLoaderType TypeOf(TableLoader loader) =>
        Enum.TryParse<EReloadableLoaderType>(loader.GetType().Name, out var type) ? type : default;

    private void Remember(IEnumerable<TableLoader> tables)
    {
        foreach (var loader in tables)
        {
            if (TypeOf(loader) is not EReloadableLoaderType.None and var type)
                _versions[type] = new CustomLoaderVersion(DataSheetPath, loader);
        }
    }

    // All custom loaders run `Load` before the first one runs `PostLoad`, which can therefore use what the others have loaded.
    private string Finish(IReadOnlyCollection<AbstractCustomLoader> loaders)
    {
        foreach (var loader in loaders)
        {
            loader.Initialize();
            if (!loader.Load(Loaders))
                return $"CustomLoader Load\r\n{loader.AnyLoader.Table}: {loader.ErrorMessage()}";
        }

        foreach (var loader in loaders)
        {
            if (!loader.PostLoad(Loaders))
                return $"CustomLoader PostLoad\r\n{loader.AnyLoader.Table}: {loader.ErrorMessage()}";
        }

        return "";
    }
}
