namespace Verdanth;

/// <summary>
/// A troop in the overview of all soldiers: its commanders, the number of its soldiers, and a list of them by kind, which can be folded.
/// </summary>
public sealed class UITroopInfoDetailItem : UIBase
{
    [Required]
    private UICommanderPair _commanders;

    [Required]
    private Label _txtzSoldierCount;

    [Required]
    private UIBaseItemList _soldierList;

    [Required]
    private UIORVEKButton _btnBack;

    [Required]
    private SceneObject _foldMark;

    public bool CanShowDetail
    {
        get => _soldierList.Owner.Active;
        set
        {
            _soldierList.Owner.Active = value;
            _foldMark.LocalAngles = new System.Numerics.Vector3(0, 0, value ? 0 : 180);
        }
    }

    public void SetData(FieldObjectTroop troop)
    {
        CanShowDetail = true;
        _commanders.SetData(troop.GetPrimaryCommanderData(), troop.GetSecondaryCommanderData());
        _txtzSoldierCount.Text = troop.CurrentSoldierCount.ToThousandSeperated();
        _soldierList.ShowSoldiers(SoldierLists.Of(troop));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnBack.OnClick.Listen(_disposables, () => CanShowDetail = !CanShowDetail);
    }
}
