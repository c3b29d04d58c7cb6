namespace Verdanth.Entries;

/// <summary>Connects the kingdom's titles, which the king gives to players, to their server messages.</summary>
internal sealed class TitlesEntry : GameFeature
{
    protected override void Bind()
    {
        On<SC_KINGDOMTITLE_TIER_DATA>(message => KingdomTitleManager.Instance.OnSC_KINGDOMTITLE_TIER_DATA(message.kingdomTitleTierData));
        On<SC_KINGDOMTITLE_K1APPOINT_COUNT>(message => KingdomTitleManager.Instance.KingdomTitleK1AppointCount = message.count);
    }
}
