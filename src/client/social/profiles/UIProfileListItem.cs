/*
 * Shows one portrait in the chooser's list and marks whether it is selected and whether it is in
 * use.
 */
namespace Verdanth;

/// <summary>One portrait to choose from.</summary>
public sealed class UIProfileListItem : UIWidget
{
    [Required]
    private UIUserThumbnailWidget _thumbnailWidget;
    private SceneObject? _selectGO;
    private SceneObject? _useGO;
    private Action? _clicked;

    public void SetData(int index, bool isSelected, bool isUse, Action<int> clicked)
    {
        _thumbnailWidget.UpdateProfileImage(index);
        _selectGO.SetActiveSafe(isSelected);
        _useGO.SetActiveSafe(isUse);
        // The tap listener is added once, in `CheckBindings`, and reads this field on each tap, so
        // refilling the cell only swaps the action.
        _clicked = () => clicked(index);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _thumbnailWidget.IconButton?.OnClick.Listen(Life, () => _clicked?.Invoke());
    }
}
