namespace Verdanth.Entries;

/// <summary>Passes on the server's messages about the season, in which kingdoms fight one another.</summary>
internal sealed class SeasonEntry : GameFeature
{
    protected override void Bind()
    {
        On<SC_SVS_SEASON_INFO>(message => SVSInfoManager.Instance.ON_SVS_SEASON_INFO(message));
        On<SC_SERVER_COLOR_LIST>(message => SVSInfoManager.Instance.ON_SERVER_COLOR_LIST(message));
        On<SC_SERVER_COLOR_ADD>(message => SVSInfoManager.Instance.ON_SERVER_COLOR_ADD(message));
    }

    public override void EndLogin() => CitadelManager.Instance.AskInWar();
}
