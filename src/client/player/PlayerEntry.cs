namespace Verdanth.Entries;

/// <summary>Handles messages about the player's character and possessions.</summary>
internal sealed class PlayerEntry : GameFeature
{
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;
    private static GovernorManager Governor => GovernorManager.Instance;

    protected override void Bind()
    {
        On<SC_CHANGE_CHARACTER_DATA>(message =>
        {
            Me.UpdateCharacterData(message);
            Governor.OnSC_CHANGE_CHARACTER_DATA();
            Me.UpdateAccountCharacterData(message.characterId, message.characterImageIndex, message.characterName);
        });
        TellRefusals<SC_CHANGE_NICKNAME>(BanWordManager.Refusals);
        On<SC_ACCOUNT_CHARACTER_LIST>(message => Me.OnSC_ACCOUNT_CHARACTER_LIST(message));
        On<SC_LOAD_AGE>(message => Me.InitAge(message));
        On<SC_CITY_NOTIFICATION>(message => Me.NotificationOnLogin = message.noti);
        On<SC_NPC_KILL_MAX_RECORD>(message => Me.RecordNPCKill(message.records));
        On<SC_CHANGE_CURRENCY_DATA>(message =>
        {
            Me.UpdateRecourceInfo(message);
            GovernorManager.OnSC_CHANGE_CURRENCY_DATA();
        });
        On<SC_CHANGE_POINT_DATA>(message =>
        {
            Me.UpdateRecourceInfo(message);
            GovernorManager.OnSC_CHANGE_POINT_DATA(message);
        });
    }

    public override void Start() =>
        // At login, the server sends the bonus for action points after the points themselves, so the next point's time must be calculated
        // again.
        StatManager.Instance.StatChanged.Subscribe(StatManager.Instance.Disposables, static _ => Me.OnActionPointsBonusChanged());
}
