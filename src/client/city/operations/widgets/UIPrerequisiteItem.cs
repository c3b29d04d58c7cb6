namespace Verdanth;

/// <summary>The row of something that has to be done before a level can be started. A tap leads the player there.</summary>
public sealed class UIPrerequisiteItem : UIWidget
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private Picture _picture;

    [Required]
    private Label _txtmUpgradeCondition;

    [Required]
    private UIORVEKButton _btnClicked;

    private Action? _onClicked;

    /// <summary>
    /// Fills a list with the prerequisites. `leaving` runs before a tap leads the player to one, but not when a toast says why it cannot.
    /// </summary>
    public static void ShowAll(UIBaseItemList list, IReadOnlyList<Prerequisite> needs, Action leaving) =>
        list.AddOrUpdateItems<UIPrerequisiteItem>(
            needs.Count,
            (i, item) =>
            {
                item.Owner.Name = $"need{i + 1}";
                item._picture.Sprite = item._sprite.Get(needs[i].ImagePath, item.Life);
                item._txtmUpgradeCondition.Text = needs[i].Text;
                item._onClicked = () => Follow(needs[i], leaving);
            }
        );

    private static void Follow(Prerequisite need, Action leaving)
    {
        if (need.Refusal?.Invoke() is { } refusal)
        {
            UIToastManager.Instance.ShowToast(refusal);
            return;
        }
        leaving();
        need.Go();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnClicked.OnClick.Listen(_disposables, () => _onClicked?.Invoke());
    }
}
