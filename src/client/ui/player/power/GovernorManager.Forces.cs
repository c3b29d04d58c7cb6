using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Soldiers, commanders and research as the server last told of them. Who keeps them one day counts them: it passes its own sum to
/// `SetGodPower`, and this goes.
/// </summary>
public sealed partial class GovernorManager
{
    private readonly Dictionary<int, CommanderData> _commanders = [];
    private readonly Dictionary<int, ResearchData> _researches = [];
    private IReadOnlyList<SoldierData> _soldiersAtHome = [];

    public void OnSC_CHANGE_SOLDIER_DATA(SC_CHANGE_SOLDIER_DATA message)
    {
        _soldiersAtHome = message.latest;
        // The others are counted when they have flown to the number, or stand on the map.
        if (message.updateReason is EUpdateReasonType.Init or EUpdateReasonType.Battle)
            UpdateGodPower();
    }

    public void OnSC_INIT_COMMANDER_DATA(SC_INIT_COMMANDER_DATA message)
    {
        _commanders.Clear();
        ChangeCommanders(message.commanders, []);
    }

    public void OnSC_CHANGE_COMMANDER_DATA(SC_CHANGE_COMMANDER_DATA message) =>
        ChangeCommanders(message.added.Concat(message.updated), message.deleted);

    public void OnSC_INIT_RESEARCH_DATA(SC_INIT_RESEARCH_DATA message)
    {
        _researches.Clear();
        ChangeResearches(message.researches);
    }

    public void OnSC_CHANGE_RESEARCH_DATA(SC_CHANGE_RESEARCH_DATA message) => ChangeResearches(message.added.Concat(message.updated));

    private void CountForces()
    {
        SetGodPower(EGodPowerType.CommanderGodPower, () => _commanders.Values.Sum(static one => one.CreateGodPower().TotalGodPower));
        SetGodPower(
            EGodPowerType.SoldierGodPower,
            () =>
                _soldiersAtHome
                    .Concat(TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: false).SelectMany(static troop => troop.Soldiers))
                    .Sum(static one => one.CreateGodPower().TotalGodPower)
        );
        SetGodPower(EGodPowerType.ResearchGodPower, () => _researches.Values.Sum(static one => one.CreateGodPower().TotalGodPower));
    }

    private void ChangeCommanders(IEnumerable<CommanderData> known, IEnumerable<CommanderData> gone)
    {
        foreach (var one in known)
            _commanders[one.templateId] = one;
        foreach (var one in gone)
            _commanders.Remove(one.templateId);
        UpdateGodPower();
    }

    private void ChangeResearches(IEnumerable<ResearchData> known)
    {
        foreach (var one in known)
            _researches[one.templateId] = one;
        UpdateGodPower();
    }
}
