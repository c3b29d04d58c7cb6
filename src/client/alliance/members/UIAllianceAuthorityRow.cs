namespace Verdanth;

/// <summary>A right, with a tick for each rank that holds it.</summary>
public sealed class UIAllianceAuthorityRow : UIWidget
{
    private Label? _nameText;

    // One tick for each rank, from the lowest to the leader.
    private List<SceneObject> _ticks = [];

    public void SetData(string? name, EAllianceAuthority right)
    {
        _nameText.SetTextSafe(name);
        foreach (var (index, tick) in _ticks.Index())
            tick.Active = ((EAllianceMemberRank)(index + 1)).GetAllianceContentAuthority(right);
    }
}
