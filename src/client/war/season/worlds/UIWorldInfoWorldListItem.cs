using DataCenter;

namespace Verdanth;

/// <summary>A kingdom in the list of worlds: its number and age, and whether it is new or the player's own.</summary>
public sealed class UIWorldInfoWorldListItem : UIWidget, OrvekScrollListWidget
{
    [Required]
    private Label WorldIdText;

    [Required]
    private UIORVEKText ElapsedTimeText;

    [Required]
    private SceneObject NewWorldObject,
        MyServerObject,
        ImgSelected;

    [Required]
    private UIORVEKButton Button;

    [Required]
    private Picture _land;

    // Pictures of land, which are given to the worlds in turn.
    private List<Sprite> _lands = [];

    public Action<OrvekScrollListWidget>? OnClickedEvent { get; set; }

    public void SetData(SocialServerInfo world)
    {
        WorldIdText.Text = $"#{WorldUtil.WorldIdToString(world.ServerId, false)}";
        ElapsedTimeText.SetTime(world.OpenTime);
        NewWorldObject.Active = (TimeUtil.Now - world.OpenTime).TotalDays < EGeneralSetting.ServerOpenCountDisplayLimitDay.GetNodeValue();
        MyServerObject.Active = MyCharacterContextManager.Instance.IsMyServerOriginId(world.ServerId);
        _land.Sprite = _lands[Math.Abs(world.ServerId % _lands.Count)];
    }

    public void OnSelected() => ImgSelected.Active = true;

    public void OnDeselected() => ImgSelected.Active = false;

    protected override void CheckBindings()
    {
        base.CheckBindings();
        Button.OnClick.Listen(Life, () => OnClickedEvent?.Invoke(this));
    }
}
