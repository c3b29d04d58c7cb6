/*
 * Writes a row's time and description into two labels and gives both the row's color; a label may
 * be null.
 */
namespace Verdanth;

/// <summary>A line of the log view.</summary>
public sealed class UILogRow : UIWidget
{
    private Label? _time;
    private Label? _description;

    public void SetData(LogContentController.Row row)
    {
        _time.SetTextSafe(row.Time);
        _time.SetColorSafe(row.Color);
        _description.SetTextSafe(row.Description);
        _description.SetColorSafe(row.Color);
    }
}
