/*
 * Toggles the content's active flag, which is itself the folded state, so there is no second flag
 * to keep in step.
 */
namespace Verdanth;

/// <summary>A heading that folds and unfolds the content below it.</summary>
public abstract class UIFoldingGroup : UIWidget
{
    [Required]
    private UIORVEKButton _expendButton;

    [Required]
    private SceneObject _expandObject,
        _foldMark;

    public void SetExpend(bool isExpanded)
    {
        _expandObject.Active = isExpanded;
        // A negative height scale turns the mark upside down while folded.
        _foldMark.LocalScale = new(1, isExpanded ? 1 : -1, 1);
    }

    protected override void CheckBindings() => _expendButton.OnClick.Listen(Life, () => SetExpend(!_expandObject.Active));
}
