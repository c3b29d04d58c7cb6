using NetworkMessage;

namespace Verdanth.Entries;

/// <summary>The account, the session and the server itself.</summary>
internal sealed class AccountFeature : GameFeature
{
    private static NetworkGame Game => NetworkRun.Current.Game;

    protected override void Bind()
    {
        On<SC_NEED_CREATE_ACCOUNT>(_ => Game.ChooseCivilization());
        On<SC_CREATE_ACCOUNT>(message =>
        {
            if (message.result != EResultCS.Success)
                LeavePrologue(message.result);
        });
        On<SC_LOGIN_END>(_ =>
        {
            Game.EndLogin();
            // From now on the camera asks whenever it comes to another place.
            FieldObjectContextManager.Instance.ResyncObject();
        });
        On<SC_MAINTENANCE>(GameStarter.On_SC_MAINTENANCE);
        On<SC_CMD>(message => Game.ShowToast("SystemNotice_TopHigh", Engine.Markup.Literal(message.message)));
        On<SC_SERVER_INFO>(message =>
        {
            BWKelvarManager.Instance.Kelvar.SetBrenwickAnalyticsUserExtraInfo("worldid", message.id.ToString());
            // Those who listen to the world's id ask whose world it is.
            MyCharacterContextManager.Instance.SetServerInfo(message);
            SocialServerManager.Instance.SetServerInfo(message);
            TimeUtil.UpdateServerTime(message.now);
            FieldManager.Instance.OnSC_SERVER_INFO(message);
        });
    }

    // Nothing follows the story of a city that was not founded. Who has another city goes back there and reads why.
    private static void LeavePrologue(EResultCS refusal)
    {
        if (StaticNetworkInfo.LoginType == StaticNetworkInfo.ELoginType.Default)
        {
            Game.ChooseCivilization();
            return;
        }
        var toast = $"ServerError_{refusal}";
        CharacterLogin.GoBack(DataCenter.DataContext.Tables.UIToast.GetDataNode(toast) is null ? null : toast);
    }
}
