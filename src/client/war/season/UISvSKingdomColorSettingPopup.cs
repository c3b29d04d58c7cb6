/*
 * Lists the colours, remembers the chosen one and sends it to the server. Every redraw goes
 * through Select: on opening, after a tap on a colour, and when the kingdoms' colours change. Each
 * time the button's refusal is worked out again, so a chosen colour that a kingdom has taken in
 * the meantime is refused without another tap.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The window in which a king chooses his kingdom's colour for the season.</summary>
public sealed class UISvSKingdomColorSettingPopup : UIPopupBase
{
    [Required]
    private UIORVEKButton _selectButton;

    [Required]
    private UIBaseItemList _colorList;

    private int? _selectedColorTemplateID;

    // The toast that says why the selected colour cannot be taken; null when it can.
    [RowOf("UIToast")]
    private string? Refusal =>
        _selectedColorTemplateID switch
        {
            null => "FailedSvSKingdomColorSettingNoColorSelected",
            { } color when WearerOf(color) is not null => "FailedSvSKingdomColorSettingInvalidColor",
            _ when !KingdomTitleManager.IsKing(KingdomTitleManager.MyTitle) => "FailedSvSKingdomColorSettingInvalidAllianceRank",
            _ => null,
        };

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _selectButton.OnClick.Listen(_disposables, () => OnSelectColor().Forget());
        SVSInfoManager.Instance.OnChangeColorState.Listen(_disposables, () => Select(_selectedColorTemplateID));
        Select(null);
    }

    private static int? WearerOf(int color) => SVSInfoManager.Instance.ColorDatas.FirstOrDefault(one => one.colorTId == color)?.serverId;

    private void Select(int? chosen)
    {
        _selectedColorTemplateID = chosen;
        var table = DataContext.Tables.ColorSetting;
        // The join turns colour ids into template ids. It keeps the sheet's order, and leaves out
        // an entry whose colour is not in the colour list.
        var colors = table
            .SvSKingdomColorList.OrderBy(static entry => entry.Order)
            .Join(table.ColorList, static entry => entry.ColorId, static color => color.Id, static (_, color) => color.TemplateId)
            .ToList();
        _colorList.AddOrUpdateItems<UISvSKingdomColorSettingItem>(
            colors.Count,
            (i, swatch) => swatch.SetData(colors[i], WearerOf(colors[i]), colors[i] == chosen, () => Select(colors[i]))
        );
        // Must follow the storing of the choice above, from which the refusal is worked out.
        _selectButton.Refusal = Refusal;
    }

    private async Task OnSelectColor()
    {
        // Relies on the button's refusal while nothing is chosen, since `Value` throws on null.
        var reply = await NetworkManager.Instance.Send<SC_SERVER_COLOR_REGISTER>(
            new CS_SERVER_COLOR_REGISTER { colorTId = _selectedColorTemplateID!.Value }
        );
        // The window may have been closed while the reply was awaited. After any other result it
        // stays open for another try.
        if (reply?.result == EResultCS.Success && !IsDead)
            Close();
    }
}
