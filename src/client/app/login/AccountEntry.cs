namespace Verdanth.Entries;

/// <summary>Handles messages about the account, the session and the server.</summary>
internal sealed class AccountEntry : GameFeature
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
            // Asks for the map's objects around the camera. From now on the camera asks again whenever it has moved on.
            FieldObjectContextManager.Instance.ResyncObject();
        });
        On<SC_MAINTENANCE>(GameStarter.On_SC_MAINTENANCE);
        On<SC_CMD>(message => Game.ShowToast("SystemNotice_TopHigh", Engine.Markup.Literal(message.message)));
        On<SC_SERVER_INFO>(message =>
        {
            BWKelvarManager.Instance.Kelvar.SetBrenwickAnalyticsUserExtraInfo("worldid", message.id.ToString());
            MyCharacterContextManager.Instance.SetServerInfo(message);
            SocialServerManager.Instance.SetServerInfo(message);
            TimeUtil.UpdateServerTime(message.now);
            FieldManager.Instance.OnSC_SERVER_INFO(message);
        });
    }

    // Ends the prologue when the server refuses to found the city. A player with another city returns there and reads why; others choose a
    // civilization again.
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
