/*
 * Lets the player try colours and hands the final choice back to the caller. Select is the one
 * place that changes _selected; it redraws the preview, the swatches and the button that fits, and
 * HandleInitialize uses it for the first drawing too. The free button goes directly to Finish,
 * while the paid one goes through Spend and Buy, and both ways end in _onChangeColor.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The window in which an alliance's colour is chosen.</summary>
public sealed class UIAllianceSettingCustomizePopup : UIAlliancePopupBase
{
    [Required]
    private UIAllianceSettingColorItem _previewArea;

    [Required]
    private UIBaseItemList _colorList;

    [Required]
    private UICostButtonWidget _costButtonWidget;
    private UIORVEKButton? _changeBtn;

    private int _colorTemplateId,
        _selected;
    private string _initial = "";
    private bool _isPaid;
    private Action<int>? _onChangeColor;

    /// <summary>The template ids of the colours that alliances may have, in their order.</summary>
    public static List<int> Colours =>
        [
            .. DataContext
                .Tables.ColorSetting.AllianceColorList.OrderBy(static row => row.Order)
                .Select(static row => DataContext.Tables.ColorSetting.ColorList.First(colour => colour.Id == row.ColorId)!.TemplateId),
        ];

    private static IStuff Price => DataContext.Tables.AllianceSetting.CustomizeCostNode;

    /// <summary>
    /// Opens the window. With `isPaid` it buys the colour for the player's alliance; otherwise it only passes the colour to `changed`.
    /// </summary>
    public static void Open(int colorTemplateId, string initial, bool isPaid, Action<int> changed) =>
        UIManager.Instance.OpenPopupAsync<UIAllianceSettingCustomizePopup>(
            "UIAllianceSettingCustomizePopup",
            popup =>
                (popup._colorTemplateId, popup._initial, popup._isPaid, popup._onChangeColor) = (colorTemplateId, initial, isPaid, changed)
        );

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        ShowPrice(_costButtonWidget, Price);
        OnClick(_changeBtn, () => Finish(_selected));
        OnClick(_costButtonWidget.Button, () => Spend(Price, Buy));
        Select(_colorTemplateId);
    }

    private void Select(int templateId)
    {
        _selected = templateId;
        // The property builds a new list on each read, so one copy serves the swatches and their
        // click handlers.
        var colours = Colours;
        _previewArea.SetData(templateId, _initial);
        _colorList.AddOrUpdateItems<UIAllianceSettingColorItem>(
            colours.Count,
            (i, swatch) =>
            {
                swatch.Owner.Name = $"Colour{colours[i]}";
                swatch.SetData(colours[i], isSelected: colours[i] == templateId);
                swatch.OnClickedColor = () => Select(colours[i]);
            }
        );
        // Returning to the colour the window opened with costs nothing. Opened as paid with colour
        // 3, choosing 5 shows the price, and choosing 3 again brings back the free button.
        var costs = _isPaid && templateId != _colorTemplateId;
        _costButtonWidget.SetActiveSafe(costs);
        _changeBtn.SetActiveSafe(!costs);
    }

    private async Task Buy()
    {
        // Kept in a local, because another swatch may be tapped before the reply comes.
        var wanted = _selected;
        var reply = await Alliance.RequestAllianceModifyMainColor(wanted);
        // Without a success the opening colour is reported, so the caller keeps what it had, and
        // the window closes either way.
        Finish(reply?.result == EResultCS.Success ? wanted : _colorTemplateId);
    }

    private void Finish(int templateId)
    {
        _onChangeColor?.Invoke(templateId);
        if (IsStillOpen)
            Close();
    }
}
