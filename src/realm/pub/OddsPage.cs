/*
 * Builds an HTML page from the data tables, with a heading and a table of contents and chances for
 * each pub chest. `Write` makes the frame and calls `WriteChest` per chest; both look up their
 * texts, Korean or English, through `Text`.
 */
using System.Net;
using System.Text;
using DataCenter;

namespace Realm;

/// <summary>The web page that lists what the pub's chests may contain, and how likely each thing is.</summary>
internal sealed class OddsPage(DataTables tables, bool isKorean)
{
    private const string Style =
        "body{font-family:sans-serif;max-width:32em;margin:2em auto;background:#f7ecd4;color:#4a3420}"
        + "table{width:100%;border-collapse:collapse}td{padding:.3em;border-bottom:1px solid #d9c49a}";

    public string Write(int drawsPerChest)
    {
        var title = Phrase("Pub_Odds");
        var draws = string.Format(Phrase("Pub_OddsDraws"), drawsPerChest);
        var page = new StringBuilder($"<!DOCTYPE html><meta charset=\"utf-8\"><title>{title}</title><style>{Style}</style>");
        page.Append($"<h1>{title}</h1><p>{draws}</p>");
        foreach (var chest in tables.BuildingPub.DataList)
            WriteChest(page, chest.RewardDataNode.StuffId);
        return page.ToString();
    }

    private void WriteChest(StringBuilder page, string gacha)
    {
        var pouches = tables.Gacha.GetDataNode(gacha)?.GachaDataList ?? [];
        page.Append($"<h2>{Name($"GachaName_{gacha}")}</h2><table>");
        foreach (var pouch in pouches)
        {
            var things = pouch.RefNodeBy_GachaPouchId()?.GachaPouchDataList ?? [];
            // A thing's chance is its pouch's part of all pouches times its own part of that
            // pouch. For a pouch with 30 of 100 and a thing with 1 of 4, `share` is 0.075 and the
            // row shows 7.50 %. An empty pouch makes the divisor zero, which doesn't throw for a
            // `double`, and no row uses the result.
            var share = (double)pouch.Prob / pouches.Sum(static one => one.Prob) / things.Sum(static one => one.Prob);
            foreach (var thing in things)
            {
                var name = Name($"{thing.StuffType}Name_{thing.StuffId}");
                page.Append($"<tr><td>{name} × {thing.StuffAmount}<td align=right>{100 * share * thing.Prob:0.00} %");
            }
        }
        page.Append("</table>");
    }

    private string Name(string id) => Text(tables.StringItems.GetDataNode(id), id);

    private string Phrase(string id) => Text(tables.StringUI.GetDataNode(id), id);

    /// <summary>
    /// Falls back to the id when the row or its text is missing. The result is already
    /// HTML-encoded, so callers insert it as it is.
    /// </summary>
    private string Text(StringRow? row, string id) => WebUtility.HtmlEncode((isKorean ? row?.Ko : row?.En) ?? id);
}
