using DataCenter;
using DataCenter.UIBattleFloater;

namespace Verdanth;

/// <summary>A number or a word that is to rise over an object in a fight.</summary>
public readonly record struct BattleFloatingUIData(ViewRef Target, DataNode Node, ERelationship Relationship, long Amount, string Text)
{
    /// <summary>True for a number, which is drawn in the world; false for words, which are drawn in the interface.</summary>
    public bool IsSimpleDamageText =>
        Node.Category
            is EBattleFloatingCategory.NormalAttack
                or EBattleFloatingCategory.Skill
                or EBattleFloatingCategory.Heal
                or EBattleFloatingCategory.Shield;

    /// <summary>
    /// The part of `Node` that holds for `Relationship`: the template of the rising words, and the positions that they may take.
    /// </summary>
    public IdentificationNode? IdentificationNode => Node.WidgetInfoNode.GetIdentificationNode(Relationship);

    /// <summary>Returns null if there is no view, if its object belongs to nobody, or if the table has no row for the category.</summary>
    public static BattleFloatingUIData? Create(FieldObjectBase? view, EBattleFloatingCategory category, long amount = 0, string text = "")
    {
        var relationship = RelationshipHelper.GetRelationship(view);
        if (relationship == ERelationship.None || DataContext.Tables.UIBattleFloater.GetDataNode(category) is not { } row)
            return null;
        return new BattleFloatingUIData(new ViewRef(view!), row, relationship, amount, text);
    }
}
