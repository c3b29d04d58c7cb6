using DataCenter;

namespace Verdanth.Luck;

/// <summary>Remembers which popups, panels and scenes were on top at the end of a frame.</summary>
internal sealed class SeenWindows
{
    // Only new players see these; nothing opens them in a grown city.
    private static readonly string[] OnlyForNewcomers =
    [
        "CivilizationSelect",
        "PrologueScene",
        "UISkipVideoPopup",
        "UINewContentsOpenPopup",
    ];

    private readonly HashSet<string> _seen = [];

    public int Count => _seen.Count;

    public static List<string> All =>
        [
            .. DataContext.Tables.UIPopup.DataList.Select(static row => row.Id),
            .. DataContext.Tables.UILayerPopup.DataList.Select(static row => row.Id),
            .. DataContext.Tables.Scene.DataList.Select(static row => row.Id),
        ];

    public IEnumerable<string> Missing => All.Where(id => !Has(id) && !OnlyForNewcomers.Contains(id));

    public bool Has(string id) => _seen.Contains(id);

    public void Look()
    {
        foreach (var id in (ReadOnlySpan<string?>)[Sight.Popup, Sight.Panel, Sight.Scene])
            if (id is not null)
                _seen.Add(id);
    }
}
