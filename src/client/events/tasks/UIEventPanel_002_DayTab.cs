namespace Verdanth;

/// <summary>The tab of a day, or of one group of the day's quests. A day that is still to come is locked.</summary>
public sealed class UIEventPanel_002_DayTab : UIWidget
{
    [Required]
    private UITabItem _tabItem;
    private SceneObject? _lock;

    public void SetData(string? name, ReddotHandler reddot, bool isOpened)
    {
        _tabItem.SetParam(new UITabItemParam(name ?? "", reddot));
        _tabItem.ReadOnly = !isOpened;
        _lock.SetActiveSafe(!isOpened);
    }
}
