/*
 * Fills the nodes of one ability tree from the commander's record and shows or hides the tree as a
 * whole. UpdateProperty pairs abilities with nodes by the end of their ids, so names in the
 * template must match the data.
 */
namespace Verdanth;

/// <summary>One ability tree: its template lays out the nodes and the lines between them.</summary>
public sealed class UICommanderAbilityGroup : UIWidget
{
    [Below]
    private List<UICommanderAbilityItem> _abilityItems = [];
    private TweenPlayer? _opens;

    public void UpdateProperty(CommanderData commander, string groupId)
    {
        foreach (var ability in commander.GetAccumulateAbilities(groupId))
        {
            if (GetAbilityItem(ability.Id) is { } node)
                node.UpdateProperties(commander, ability);
            else
                Log.Error($"The tree {Owner.Name} has no node for the ability {ability.Id}");
        }
    }

    /// <summary>
    /// A node with the key 03 matches an id that ends in _03, but not one that ends in _103,
    /// because the underscore is compared too.
    /// </summary>
    public UICommanderAbilityItem? GetAbilityItem(string abilityId) =>
        _abilityItems.Find(node => abilityId.EndsWith($"_{node.Key}", StringComparison.Ordinal));

    public void OnGroupSelect(bool active)
    {
        Owner.Active = active;
        if (active)
            _opens?.Play().Forget();
    }
}
