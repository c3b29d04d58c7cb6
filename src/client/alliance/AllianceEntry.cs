/*
 * Connects the alliance managers to the client's feature hooks and keeps no state of its own.
 * `Bind` registers one handler for each message type, and the handler forwards the message to
 * `AllianceManager` or to its support, research or gift part. The other overrides pass on the end
 * of login, the arrival, the clearing of the world and the binding of floating events. A new
 * alliance message needs a line in `Bind` and a method on the part that owns the data.
 */
namespace Verdanth.Entries;

/// <summary>Passes the server's messages about the player's alliance to `AllianceManager`.</summary>
internal sealed class AllianceEntry : GameFeature
{
    /// <summary>
    /// Looked up on each use, as is `Gifts`, so a handler reaches the objects that are current when
    /// its message comes, not those that existed during `Bind`.
    /// </summary>
    private static AllianceManager Alliance => AllianceManager.Instance;
    private static AllianceGiftLists Gifts => Alliance.Gift.GiftLists;

    protected override void Bind()
    {
        On<SC_ALLIANCE_BASE_DATA>(message => Alliance.OnSC_ALLIANCE_BASE_DATA(message));
        On<SC_ALLIANCE_DETAIL_DATA>(message => Alliance.OnSC_ALLIANCE_DETAIL_DATA(message));
        On<SC_ALLIANCE_UPDATE>(message => Alliance.OnSC_ALLIANCE_UPDATE(message));
        On<SC_ALLIANCE_DESTROY>(message => Alliance.OnSC_ALLIANCE_DESTROY(message));
        On<SC_ALLIANCE_MEMBER_UPDATE>(message => Alliance.OnSC_ALLIANCE_MEMBER_UPDATE(message));
        On<SC_ALLIANCE_MEMBER_LEAVE>(message => Alliance.OnSC_ALLIANCE_MEMBER_LEAVE(message));
        // The message's content is dropped here, so the manager learns only that the kick has
        // happened.
        On<SC_ALLIANCE_MEMBER_KICKED_NOTIFY>(_ => Alliance.OnSC_ALLIANCE_MEMBER_KICKED_NOTIFY());
        On<SC_ALLIANCE_MEMBER_APPOINTMENT_NOTIFY>(message => Alliance.OnSC_ALLIANCE_MEMBER_APPOINTMENT_NOTIFY(message));
        On<SC_ALLIANCE_MEMBER_STATDATA>(message => Alliance.OnSC_ALLIANCE_MEMBER_STATDATA(message));
        On<SC_CHANGE_ALLIANCE_MEMBER_STATDATA>(message => Alliance.OnSC_CHANGE_ALLIANCE_MEMBER_STATDATA(message));
        // The notice is reduced to a `true`; who applied is not passed on.
        On<SC_ALLIANCE_APPLICANT_ADD_NOTIFY>(_ => Alliance.OnAllianceEvaluateNotify(true));
        On<SC_NOTIFICATION_MESSAGE>(message => AllianceNotifications.Show(message.data));

        On<SC_ALLIANCE_RESOURCE_MAX_CURRENCY>(message => Alliance.OnSC_ALLIANCE_RESOURCE_MAX_CURRENCY(message));
        On<SC_ALLIANCE_CURRENCY_SYNC>(message => Alliance.OnSC_ALLIANCE_CURRENCY_SYNC(message));
        On<SC_ALLIANCE_CURRENCY_USELOG_SYNC>(message => Alliance.OnSC_ALLIANCE_CURRENCY_USELOG_SYNC(message));
        On<SC_ALLIANCE_STORE_GOODS_STOCK_LIST>(message => Alliance.OnSC_ALLIANCE_STORE_GOODS_STOCK_LIST(message));
        On<SC_INDIVIDUALCREDIT_DAILY_ACHIEVE_INFO>(message => Alliance.OnSC_INDIVIDUALCREDIT_DAILY_ACHIEVE_INFO(message));

        On<SC_ALLIANCE_SUPPORT_ADD>(message => Alliance.SupportSystem.AddSupportRegister(message));
        On<SC_ALLIANCE_SUPPORT_DELETE>(message => Alliance.SupportSystem.DeleteSupportRegister(message));
        On<SC_ALLIANCE_SUPPORT_JOIN_NOTIFY>(message => Alliance.SupportSystem.NotifySupport(message));

        On<SC_ALLIANCE_RESEARCH_INFO>(message => Alliance.Research.OnSC_ALLIANCE_RESEARCH_INFO(message));
        On<SC_ALLIANCE_RESEARCH_FUND>(message => Alliance.Research.OnSC_ALLIANCE_RESEARCH_FUND(message));
        On<SC_ALLIANCE_RESEARCH_NOTIFY_CHANGE_STATE>(message => Alliance.Research.OnSC_ALLIANCE_RESEARCH_NOTIFY_CHANGE_STATE(message));

        // Both sync messages carry the same kind of list and share one handler. The `init` flag is
        // the only thing that tells the handler which of the two has come, so keep the values
        // apart.
        On<SC_INIT_ALLIANCE_GIFT_SYNC_DATA>(message => Gifts.OnSC_ALLIANCE_GIFT_SYNC_DATA(message.datas, init: true));
        On<SC_ALLIANCE_GIFT_SYNC_DATA>(message => Gifts.OnSC_ALLIANCE_GIFT_SYNC_DATA(message.datas, init: false));
        On<SC_ALLIANCE_GIFT_GET_EXP>(message => Gifts.OnSC_ALLIANCE_GIFT_GET_EXP(message));
        On<SC_ALLIANCE_GIFT_RECEIVE_BY_ID>(message => Gifts.OnSC_ALLIANCE_GIFT_RECEIVE_BY_ID(message));
        On<SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE>(message => Gifts.OnSC_ALLIANCE_GIFT_RECEIVE_BY_TYPE(message));
        On<SC_ALLIANCE_GIFT_DELETE_BY_TYPE>(message => Gifts.OnSC_ALLIANCE_GIFT_DELETE_BY_TYPE(message));

        On<SC_INIT_ALLIANCE_CITY>(message => AllianceManager.Instance.OnSC_INIT_ALLIANCE_CITY(message));
        On<SC_CHANGE_ALLIANCE_CITY>(message => AllianceManager.Instance.OnSC_CHANGE_ALLIANCE_CITY(message));
        // Makes the same call as `ClearWorld`, without saying which city was removed.
        On<SC_REMOVE_ALLIANCE_CITY>(_ => AllianceManager.Instance.ClearVisionData());
    }

    /// <summary>
    /// Both subscriptions end with the life of `floating`, so a control that is gone gets no more
    /// triggers. The support system is read once here, unlike in the message handlers, and the
    /// subscriptions stay with that object.
    /// </summary>
    public override void BindFloating(UIFloatingEventControl floating)
    {
        var help = Alliance.SupportSystem;
        help.OnUpdateMyRegisteredSupport.Listen(
            floating.Life,
            () => floating.ExecuteTriggerForBuildings(EFloatingEventTriggerType.AllianceSupportRegister)
        );
        // One change of the count fires two triggers. The new count is ignored, so a fall fires
        // the same triggers as a rise.
        help.RegisteredSupportCount.Subscribe(
            floating.Life,
            _ =>
            {
                floating.ExecuteTriggerForBuildings(EFloatingEventTriggerType.AllianceSupportJoin);
                floating.ExecuteTriggerForBuildings(EFloatingEventTriggerType.AllianceSupportRegisteredCountChange);
            }
        );
    }

    public override void EndLogin() => Alliance.EndLogIn();

    public override void Start()
    {
        // This is an assignment, not a subscription: a later one for the same button type would
        // take its place.
        BuildingButtons.Actions[EButtonType.Assist] = static _ => AllianceShortcuts.OpenMembers().Forget();
        // Reacts to any change of the id, whether the player joins, leaves or switches, because
        // rankings fetched for the former alliance no longer apply. It listens for as long as the
        // manager lives.
        Alliance.OnMyAllianceIdChanged.Listen(Alliance.Life, static _ => RankingContextManager.Instance.ForgetAllianceRankings());
    }

    public override void Arrived() => Alliance.ActiveAllianceRecommendSystem(EAllianceRecommendActiveReason.Login);

    public override void ClearWorld() => AllianceManager.Instance.ClearVisionData();
}
