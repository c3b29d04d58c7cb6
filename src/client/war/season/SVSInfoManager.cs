using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The season, in which kingdoms fight one another: its state, the kingdoms that take part, and their colours.</summary>
public sealed class SVSInfoManager : VanillaSingleton<SVSInfoManager>
{
    private List<ServerColorData> _colorList = [];

    /// <summary>Raised after every message about the season, with true when the season's state has changed.</summary>
    public Signal<bool> OnChangeState { get; } = new();
    public Signal OnChangeColorState { get; } = new();

    public ESeasonState State { get; private set; }
    public int SeasonNumber { get; private set; }

    /// <summary>The id of the world in which the kingdoms fight. It stays set after the war.</summary>
    public int BattlefieldId { get; private set; }

    /// <summary>The dates of the present season. After its end they stay until the game begins anew; null when there are none.</summary>
    public SvSSeasonData? SeasonData { get; private set; }
    public List<SvSSeasonEntryData> EntryDatas { get; private set; } = [];
    public IReadOnlyList<ServerColorData> ColorDatas => _colorList;

    /// <summary>Whether a season has been announced and the player has not looked at it yet.</summary>
    public bool ChangedStandby { get; private set; }

    public DataCenter.SvSSeason.DataNode? SvSNode => DataContext.Tables.SvSSeason.GetDataNode(SeasonNumber);
    public DataCenter.UISvSStartScene.DataNode? StartSceneNode => DataContext.Tables.UISvSStartScene.GetDataNode(SeasonNumber);

    /// <summary>The row with the look and the target of the season's button on the main screen; null while there is no button.</summary>
    public DataCenter.UISVSButton.StateDataNode? HudButtonNode =>
        DataContext.Tables.UISVSButton.GetDataNode(SeasonNumber)?.StateDataList.FirstOrDefault(one => one.SeasonState == State);

    public string? Title => StringTable.GetSvSTitleString($"{SeasonNumber}");
    public string? Subtitle => StringTable.GetSvSSubtitleString($"{SeasonNumber}");

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    public bool IsVisibleHud() => HudButtonNode is not null;

    public bool IsPossibleEnter() =>
        State is ESeasonState.Open or ESeasonState.Close
        && SeasonData is { } season
        && TimeUtil.Now >= season.openTime
        && TimeUtil.Now < season.finishTime;

    /// <summary>
    /// Whether the player's city can move to the season's world or back. When the season has closed, cities can only return.
    /// </summary>
    public bool IsPossibleServerMove() =>
        IsPossibleEnter() && Me.MyCityData?.TempleLevel >= SvSNode?.MinTempleLevel && (State == ESeasonState.Open || Me.InSvSServer());

    /// <summary>
    /// Returns whether a world is that of the season or a kingdom. Works only for the player's present world, and for the one to which the
    /// city can move from there.
    /// </summary>
    public static EWorldType GetWorldType(int serverId) =>
        Me.IsMyServerId(serverId) == Me.InSvSServer() ? EWorldType.SvS : EWorldType.Kingdom;

    /// <summary>
    /// Whether the player's city is on the battlefield and the place is not. The player can neither move the city nor build anything there.
    /// </summary>
    public static bool IsBeyondBattlefield(Vector2 place) =>
        Me.InSvSServer() && TerrainManager.Instance.GetAreaId(place) != TerrainManager.Instance.GetAreaId(Me.CityPosition);

    public ServerColorData? GetServerColorData(int serverId) => _colorList.Find(one => one.serverId == serverId);

    public bool IsSvsServerColorSettingFinished(int serverId) => GetServerColorData(serverId) is not null;

    public void SetChangedStandby(bool isNew)
    {
        ChangedStandby = isNew;
        ReddotManager.Instance.Refresh(ReddotTagHelper.SvSInfoReddotTag);
    }

    public void ON_SVS_SEASON_INFO(SC_SVS_SEASON_INFO message)
    {
        if (message.season is not { } season)
            return;
        var hasChanged = season.state != State;
        State = season.state;
        BattlefieldId = season.svsServerId;
        SeasonNumber = season.seasonNum;
        if (State != ESeasonState.None)
        {
            SeasonData = season;
            EntryDatas = message.entries;
        }
        if (hasChanged && State == ESeasonState.Standby)
            SetChangedStandby(true);
        OnChangeState.Raise(hasChanged);
    }

    public void ON_SERVER_COLOR_LIST(SC_SERVER_COLOR_LIST message)
    {
        _colorList = message.colorList;
        OnColorsChanged();
    }

    public void ON_SERVER_COLOR_ADD(SC_SERVER_COLOR_ADD message)
    {
        _colorList.RemoveAll(one => one.serverId == message.addServerColor.serverId);
        _colorList.Add(message.addServerColor);
        OnColorsChanged();
    }

    private void OnColorsChanged()
    {
        var terrain = TerrainManager.Instance;
        terrain.KingdomColorIndices.Clear();
        foreach (var one in _colorList)
            terrain.KingdomColorIndices[one.serverId] = one.colorTId;
        terrain.SetRenderUpdateFlag();
        OnChangeColorState.Raise();
    }
}
