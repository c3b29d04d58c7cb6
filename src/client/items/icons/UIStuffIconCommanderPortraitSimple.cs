using Engine;
using CommanderRow = DataCenter.CommanderBasic.DataNode;

namespace Verdanth;

/// <summary>A commander's face, which also knows the commander's larger pictures for the screen around it.</summary>
public partial class UIStuffIconCommanderPortraitSimple : UIStuffIcon
{
    /// <summary>Only there when a fill has asked for it. `Apply` does not show it.</summary>
    public Sprite? BustPortrait { get; private set; }

    /// <summary>Of the commander from head to foot.</summary>
    public string? ModelAddress { get; private set; }

    /// <summary>Leaves what the row does not tell as it is.</summary>
    public UIStuffIconCommanderPortraitSimple SetDataByCommanderSimple(CommanderRow row, bool loadFullImage = false)
    {
        FillCommander(row);
        ModelAddress = row.FullTemplatePath;
        if (loadFullImage)
            BustPortrait = StuffUtil.FindIcon(row.BustPortraitPath);
        return this;
    }

    public override void ResetData()
    {
        base.ResetData();
        BustPortrait = null;
    }
}
