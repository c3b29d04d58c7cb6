namespace Verdanth;

/// <summary>One row of the commander list; the separator has no commander.</summary>
public sealed class UICommanderListItemViewData(UICommanderList2 ownerList, CommanderData? data, UICommanderListItem.EState state)
{
    public UICommanderList2 OwnerList => ownerList;
    public CommanderData? Data => data;
    public UICommanderListItem.EState State => state;
}
