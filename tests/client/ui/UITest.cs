/*
 * Gives each interface test its own content folder and its own data tables, and removes both
 * afterwards. The constructor fills a temporary folder with copies of the engine's templates and
 * settings, hands it to the base class, listens for logged errors and starts with empty popup and
 * toast tables. Derived tests then write templates, settings or rows into that folder and load
 * them, before they open what uses them. Dispose puts back the tables that were there before,
 * because they are shared through DataContext.
 */
using DataCenter;
using Engine;

namespace Verdanth.Tests;

/// <summary>
/// A test of the interface without a game around it. It has the engine's own templates, and those and the table rows that the test writes.
/// </summary>
public abstract class UITest : ClientTest
{
    private const string Colors =
        "<Common><ButtonColorSetting><ColorData id='Green' colorImage='ui/button-green'/></ButtonColorSetting></Common>";

    private readonly string _folder;
    private readonly List<string> _errors = [];
    private readonly IDisposable _listening;
    /// <summary>
    /// Field initializers run before the base constructor, so this holds the tables as they were
    /// before any part of the test was set up.
    /// </summary>
    private readonly DataTables _tablesBefore = DataContext.Tables;

    protected UITest()
        : this(MakeFolder()) { }

    /// <summary>
    /// The folder must exist before the base constructor runs and is needed again here, hence the
    /// second constructor that passes it on.
    /// </summary>
    private UITest(string folder)
        : base(folder)
    {
        _folder = folder;
        _listening = Log.Written.Listen(line =>
        {
            if (line.Level >= LogLevel.Error)
                _errors.Add(line.Text);
        });
        DataContext.Tables = new DataTables();
        Sheets("StringUI", "StringMessage");
        Rows("UIPopup", "");
        Rows("UILayerPopup", "");
        Rows("UIToast", "");
    }

    protected static UIManager Manager => UIManager.Instance;

    /// <summary>Returns the errors that were logged since the last call.</summary>
    protected string Errors()
    {
        var errors = string.Join("\n", _errors);
        _errors.Clear();
        return errors;
    }

    /// <summary>
    /// This overwrites a template of the same name in the test's copy, so the game's own file stays
    /// as it is.
    /// </summary>
    protected void Template(string name, string text) => File.WriteAllText(Path.Combine(_folder, "templates", name + ".xml"), text);

    protected T Settings<T>(string text)
        where T : AssetSingleton<T>, new()
    {
        // The file must be named after the type, since the other overload looks it up by that
        // name.
        File.WriteAllText(Path.Combine(_folder, "settings", typeof(T).Name + ".xml"), text);
        return Settings<T>();
    }

    protected static T Settings<T>()
        where T : AssetSingleton<T>, new()
    {
        Assets.Get<T>(typeof(T).Name).Value!.Initialize();
        return AssetSingleton<T>.Instance;
    }

    /// <summary>
    /// The rows are put into the XML as they are, so they must be well formed: a bare ampersand or
    /// an unclosed quote makes the loading fail.
    /// </summary>
    protected void Rows(string table, string rows)
    {
        File.WriteAllText(Path.Combine(_folder, table + ".xml"), $"<{table}>{rows}</{table}>");
        Load(table, _folder);
    }

    /// <summary>Loads the game's own rows of these tables.</summary>
    protected static void Sheets(params string[] tables)
    {
        foreach (var table in tables)
            Load(table, Path.Combine(Content, "sheets"));
    }

    private static void Load(string table, string folder)
    {
        // Single throws if no loader, or more than one, has this table's name, so a misspelt table
        // stops the test here.
        var loader = DataContext.Tables.GetLoaders().Single(loader => loader.Table == table);
        if (!loader.Load(folder))
            throw new InvalidDataException(loader.ErrorMessage);
    }

    /// <summary>
    /// Adds rows of popups. The flags of each are separated by spaces: the name of a row's flag sets it, `/` is before the template's name
    /// if that is not the id, `>` before the popup with which this one closes, and `!` before a button's text.
    /// </summary>
    protected void Popups(params (string Id, string Flags)[] popups) =>
        Rows(
            "UIPopup",
            Colors
                + string.Concat(
                    popups.Select(popup =>
                    {
                        // As an example, "isHUDHide /Frame >Old !Yes" gives the template Frame,
                        // isHUDHide True, the other flags False, the popup Old to close and a
                        // green button "Yes". Since spaces separate the words, a button's text
                        // cannot contain one. Empty flags give one empty word, which adds nothing.
                        var words = popup.Flags.Split(' ');
                        return $"<Data id='{popup.Id}' template='{words.FirstOrDefault(word => word.StartsWith('/'))?[1..] ?? popup.Id}' "
                            + string.Join(
                                " ",
                                new[]
                                {
                                    "isCloseButton",
                                    "isHidePrePopup",
                                    "isSceneMoveClose",
                                    "isHUDHide",
                                    "isAllianceIndependant",
                                }.Select(flag => $"{flag}='{words.Contains(flag)}'")
                            )
                            + $">{string.Concat(words.Select(word => word.FirstOrDefault() switch
            {
                '>' => $"<ClosePopupInfo id='{word[1..]}'/>",
                '!' => $"<ButtonInfo buttonText='{word[1..]}' buttonColor='Green'/>",
                _ => "",
            }))}</Data>";
                    })
                )
        );

    public override void Dispose()
    {
        // Listening ends before the base class cleans up, and the folder goes last, when nothing
        // should need its files any more.
        _listening.Dispose();
        base.Dispose();
        DataContext.Tables = _tablesBefore;
        Directory.Delete(_folder, true);
    }

    private static string MakeFolder()
    {
        var folder = Directory.CreateTempSubdirectory("ui").FullName;
        // The atlas is linked and not copied. Deleting the folder later removes the link and
        // leaves its target.
        Directory.CreateSymbolicLink(Path.Combine(folder, "atlas"), Path.Combine(Game.ContentFolder, "atlas"));
        Directory.CreateDirectory(Path.Combine(folder, "templates"));
        Directory.CreateDirectory(Path.Combine(folder, "builtin"));
        Directory.CreateDirectory(Path.Combine(folder, "settings"));
        // Both template folders end up in "templates", because only the part before the slash
        // names the destination. Copy does not overwrite, so two files of the same name would
        // throw.
        foreach (var part in (string[])["templates/ui", "templates/kit", "builtin", "settings"])
        foreach (var file in Directory.GetFiles(Path.Combine(Content, part)))
            File.Copy(file, Path.Combine(folder, part.Split('/')[0], Path.GetFileName(file)));
        return folder;
    }
}
