using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Reads from a sound's id whose sound it is. An id names what happens, by one of the marks in the settings, and who does it:
/// a commander, or soldiers by `_I`, `_A`, `_C` and `_S`.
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

    /// <summary>The kinds of soldiers that are still alive.</summary>
    public static UnitCategories CreateUnitCategories(FieldObjectTroop troop, EUnitSoundCategory category) =>
        UnitCategories.Create(
            troop
                .Soldiers.Where(static group => group.state == ESoldierState.Alive)
                .Select(static group => DataContext.Tables.Soldier.GetDataNodeByIndex(group.templateId)?.UnitCategory ?? EUnitCategory.None)
                .Where(static unit => unit != EUnitCategory.None),
            category
        );

    /// <summary>A commander says such a thing once at a time.</summary>
    public static bool HasUnique(ETroopSoundCategory category) =>
        category is ETroopSoundCategory.Selection or ETroopSoundCategory.StartMarch;

    /// <summary>Whatever is spoken follows the player's volume for voices; the marks in its id tell it.</summary>
    public static Engine.AudioGroup GroupOf(string audioId) =>
        SoundDefaultResource.Instance.VoiceSoundIdPrefixes.Exists(mark => audioId.StartsWith(mark, StringComparison.Ordinal))
            ? Engine.AudioGroup.Voice
            : Engine.AudioGroup.Effects;
}
