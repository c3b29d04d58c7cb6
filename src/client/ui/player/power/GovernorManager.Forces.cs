using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Research as the server last told of it. Who keeps it one day counts it: it passes its own sum to
/// `SetGodPower`, and this goes.
/// </summary>
public sealed partial class GovernorManager
{
    private readonly Dictionary<int, ResearchData> _researches = [];

    public void OnSC_INIT_RESEARCH_DATA(SC_INIT_RESEARCH_DATA message)
    {
        _researches.Clear();
        ChangeResearches(message.researches);
    }

    public void OnSC_CHANGE_RESEARCH_DATA(SC_CHANGE_RESEARCH_DATA message) => ChangeResearches(message.added.Concat(message.updated));

    private void CountForces()
    {
        SetGodPower(EGodPowerType.ResearchGodPower, () => _researches.Values.Sum(static one => one.CreateGodPower().TotalGodPower));
    }

    private void ChangeResearches(IEnumerable<ResearchData> known)
    {
        foreach (var one in known)
            _researches[one.templateId] = one;
        UpdateGodPower();
    }
}
