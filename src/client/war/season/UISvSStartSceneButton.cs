/*
 * Fills a button from a row of the sheet and opens what belongs to that row. The start screen uses
 * IsOffered to pick the rows, then hands each to SetData; a tap later reads the stored row. Two
 * ids have rules of their own in the code, the other rows follow the sheet alone.
 */
using DataCenter;
using ButtonRow = DataCenter.UISvSStartScene.ButtonDataNode;

namespace Verdanth;

/// <summary>One of the buttons that the sheet `UISvSStartScene` lists for the season's start screen.</summary>
public sealed class UISvSStartSceneButton : UIWidget
{
    /// <summary>
    /// Both must equal the ids in the sheet. If the colour row were renamed there, IsOffered would
    /// show it in every world.
    /// </summary>
    private const string SvSChronicleButton = "SvSChronicleButton";
    private const string SvSKingdomColorButton = "SvSKingdomColorButton";

    [Required]
    private UIORVEKButton _button;

    [Required]
    private Picture _image;

    [Required]
    private Reddot _reddot;

    private ButtonRow? _node;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    /// <summary>Whether the button is shown. The one for the kingdom's colour is shown in the season's world only.</summary>
    public static bool IsOffered(ButtonRow row) => row.Id != SvSKingdomColorButton || Me.InSvSServer();

    public void SetData(ButtonRow row)
    {
        _node = row;
        _image.Sprite = StuffUtil.FindIcon(row.Icon);
        _button.Text = StringTable.GetString($"SvSStartSceneButton_{row.Id}");
        // Null is passed for the other rows too, so that a widget given a new row does not keep
        // the badge of the old one.
        _reddot.UpdateReddotBinding(row.Id == SvSChronicleButton && Me.InSvSServer() ? ReddotResource.Find("Chronicle") : null);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        // Bound once, while the row is read at the tap. SetData can thus be called again without
        // adding listeners.
        _button.OnClick.Listen(Life, OnClickOpenPopup);
    }

    private void OnClickOpenPopup()
    {
        // The chronicle ignores the row's targets. Other buttons open the first target for the
        // type of world the player is in; if there is none, the tap does nothing.
        if (_node?.Id == SvSChronicleButton)
            (
                Me.InSvSServer() ? ChronicleManager.Instance.OpenChroniclePopup() : ChronicleManager.Instance.OpenViewingChroniclePopup()
            ).Forget();
        else if (_node?.TargetInfoList.FirstOrDefault(static one => one.WorldType == Me.MyWorldType()) is { } target)
            UIManager.Instance.OpenPopupAsync(target.TargetId);
    }
}
