using DataCenter;

namespace Verdanth;

/// <summary>
/// Reads from a sound's id who makes the sound and what happens. A part of the id such as `March_` names the event; `SoundDefaultResource`
/// lists these parts. The id also contains a commander's id, or the kinds of soldiers: `_I` for infantry, `_A` for archers, `_C` for
/// cavalry and `_S` for siege engines.
/// </summary>
public static class SoundHelper
{
    private static readonly (string Mark, EUnitCategory Unit)[] Units =
    [
        ("_I", EUnitCategory.Infantry),
        ("_C", EUnitCategory.Cavalry),
        ("_A", EUnitCategory.Archery),
        ("_S", EUnitCategory.Siege),
    ];

    public static bool TryParseCommanderSound(string audioId, out int commanderId, out ETroopSoundCategory category)
    {
        (commanderId, category) = (-1, ETroopSoundCategory.StartSkill);
        foreach (var (kind, mark) in SoundDefaultResource.Instance!.TroopSoundIdPrefixes)
        {
            if (!audioId.Contains(mark))
                continue;
            category = kind;
            commanderId = DataContext.Tables.CommanderBasic.DataList.FirstOrDefault(row => audioId.Contains(row.Id))?.TemplateId ?? -1;
            return commanderId >= 0;
        }
        return false;
    }

    public static bool TryParseUnitSound(string audioId, out UnitCategories categories)
    {
        foreach (var (kind, mark) in SoundDefaultResource.Instance!.UnitSoundIdPrefixes)
        {
            if (!audioId.Contains(mark))
                continue;
            categories = UnitCategories.Create(Units.Where(unit => audioId.Contains(unit.Mark)).Select(static unit => unit.Unit), kind);
            if (categories.Units != 0)
                return true;
        }
        categories = default;
        return false;
    }

    /// <summary>Returns a category of sounds together with the kinds of soldiers that are still alive in the troop.</summary>
    public static UnitCategories CreateUnitCategories(FieldObjectTroop troop, EUnitSoundCategory category) =>
        UnitCategories.Create(
            troop
                .Soldiers.Where(static group => group.state == ESoldierState.Alive)
                .Select(static group => DataContext.Tables.Soldier.GetDataNodeByIndex(group.templateId)?.UnitCategory ?? EUnitCategory.None)
                .Where(static unit => unit != EUnitCategory.None),
            category
        );

    /// <summary>True for sounds that an object's commander makes only one at a time.</summary>
    public static bool HasUnique(ETroopSoundCategory category) =>
        category is ETroopSoundCategory.Selection or ETroopSoundCategory.StartMarch;

    /// <summary>Returns the group whose volume a sound follows. Speech is known by the beginning of its id.</summary>
    public static Engine.AudioGroup GroupOf(string audioId) =>
        SoundDefaultResource.Instance.VoiceSoundIdPrefixes.Exists(mark => audioId.StartsWith(mark, StringComparison.Ordinal))
            ? Engine.AudioGroup.Voice
            : Engine.AudioGroup.Effects;
}
