using DataCenter;
using PagePackageRow = DataCenter.PagePackage.PackageNode;

namespace Verdanth;

/// <summary>A seal on a package's picture that says how good a bargain it is.</summary>
public sealed class UIPackageTag : UIWidget
{
    [Required]
    private Label _txtmText;

    // A text with places for the numbers of the package's row.
    [RowOf("StringUI")]
    private string _textId = "";

    public void SetData(PagePackageRow node) => _txtmText.Text = PackageHelper.ConvertStepUpString(StringTable.GetUIString(_textId), node);
}
