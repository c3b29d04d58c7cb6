using DataCenter;

namespace Verdanth;

/// <summary>The player's slots on a stage. The troops that start a fight are stored, and are placed again on the next stage.</summary>
public sealed class MyTroopsSettingData(DataCenter.AdventureArea.DataNode area, List<AdventureObjectSpawnParam> promised)
{
    public List<TroopSlot> Slots { get; } =
    [.. area.AdventureTroopSlotList.Select(row => new TroopSlot(area.MapIndex, row.Index, row.SpotTemplateId, promised))];

    public Signal OnSettingChanged { get; } = new();

    /// <summary>The slots that the player can use: as many as the player can have marches at a time.</summary>
    public IEnumerable<TroopSlot> UsableSlots => Slots.Take(TroopManager.Instance.GetOrganizableTroopCount());

    /// <summary>The first empty slot, which the screen highlights; null when too few soldiers are left for another troop.</summary>
    public TroopSlot? NextSlot =>
        UsableSlots.FirstOrDefault(static slot => slot.Placement is null) is { } slot && IsWorthwhile(slot, Formation.Of(PlaceOf(slot, [])))
            ? slot
            : null;

    public IEnumerable<TroopSlot> OrganizedSlots => Slots.Where(static slot => slot.Placement is not null);

    private static CommanderData? Owned(int templateId) =>
        CommanderManager.Instance.CommanderList.FirstOrDefault(one => one.TemplateId == templateId);

    /// <summary>
    /// Places the stored troops, with as many of their soldiers as the player still has. Earlier slots get their soldiers first. When none
    /// of a troop's stored soldiers are left, for example because they have been promoted, its commanders get other soldiers.
    /// </summary>
    public void Load()
    {
        var available = MySoldierContextManager.Instance.StatisticSoldierInfos.GetSimpleSoldierMap();
        List<(TroopSlot, TroopSlotSaveData)> withoutSoldiers = [];
        foreach (var slot in UsableSlots)
        {
            TroopSlotSaveData? stored = null;
            if (
                !OrvekPlayerPrefs.TryGetDataUnique(OrvekPlayerPrefsKey.GetAdventureTroopSetting(slot.SlotIndex), ref stored)
                || stored is null
            )
                continue;
            if (Owned(stored.PrimaryCommanderId) is null || stored.SecondaryCommanderId != 0 && Owned(stored.SecondaryCommanderId) is null)
                continue;
            Dictionary<int, long> soldiers = [];
            foreach (var kind in (stored.Soldiers ?? []).Where(static kind => kind is { state: ESoldierState.Alive }))
            {
                var left = available.GetValueOrDefault(kind.templateId);
                soldiers[kind.templateId] = Math.Clamp(kind.amount, 0, left);
                available[kind.templateId] = left - soldiers[kind.templateId];
            }
            SetTroop(slot, stored.PrimaryCommanderId, stored.SecondaryCommanderId, soldiers);
            if (slot.Placement is null && soldiers.Count > 0)
                withoutSoldiers.Add((slot, stored));
        }
        foreach (var (slot, stored) in withoutSoldiers)
            PlaceWithOtherSoldiers(slot, stored);
        FillUp([
            .. OrganizedSlots.Where(static slot =>
                OrvekPlayerPrefs.GetBoolUnique(OrvekPlayerPrefsKey.GetAdventureTroopWasFull(slot.SlotIndex))
            ),
        ]);
    }

    // Fills up the troops of these slots, from the first to the last. A troop may take soldiers from those after it, since one large troop
    // fights better than two small ones. A troop that gets too small by that is removed.
    private void FillUp(List<TroopSlot> full)
    {
        for (var i = 0; i < full.Count; i++)
        {
            Fill(full[i], full[(i + 1)..]);
            if (i > 0 && !IsWorthwhile(full[i], Formation.Of(PlaceOf(full[i], []))))
                RemoveTroop(full[i]);
        }
    }

    private static long CountOf(TroopSlot slot) => slot.Placement?.Soldiers!.Sum(static kind => kind.amount) ?? 0;

    /// <summary>
    /// Stores the placed troops, and which of them to fill up again on the next stage: those without room, and those for which no soldiers
    /// were left. Only the last of these may have room, since otherwise the player has divided the soldiers on purpose.
    /// </summary>
    public void SaveAll()
    {
        var isDivided = false;
        foreach (var slot in Slots)
        {
            var troop = Formation.Of(PlaceOf(slot, []));
            var isFull = slot.Placement is not null && !troop.CanFill && !isDivided;
            isDivided |= isFull && troop.SoldierCount < troop.Capacity;
            OrvekPlayerPrefs.SetDataUnique(OrvekPlayerPrefsKey.GetAdventureTroopSetting(slot.SlotIndex), slot.Placement);
            OrvekPlayerPrefs.SetBoolUnique(OrvekPlayerPrefsKey.GetAdventureTroopWasFull(slot.SlotIndex), isFull);
        }
    }

    /// <summary>Places a troop on a slot. Without a commander or soldiers the slot becomes empty.</summary>
    public void SetTroop(TroopSlot slot, int primaryCommanderId, int secondaryCommanderId, Dictionary<int, long> soldierMap)
    {
        List<SoldierData> soldiers =
        [
            .. soldierMap.Where(static kind => kind.Value > 0).Select(static kind => SoldierData.Of(kind.Key, kind.Value)),
        ];
        var placement = new TroopSlotSaveData(primaryCommanderId, secondaryCommanderId, soldiers);
        if (slot.Placement?.IsSame(placement) == true)
            return;
        slot.RemoveTroop();
        slot.Placement = primaryCommanderId != 0 && soldiers.Count > 0 ? placement : null;
        if (slot.Placement is not null)
            CreateUserTroop(slot, placement, soldiers);
        OnSettingChanged.Raise();
    }

    public void RemoveTroop(TroopSlot slot) => SetTroop(slot, 0, 0, []);

    /// <summary>Empties the slots whose troops are now larger than their commanders can lead. Returns whether there were any.</summary>
    public bool RemoveOversized()
    {
        var oversized = OrganizedSlots.Where(static slot => IsOversized(slot.Placement!)).ToList();
        oversized.ForEach(RemoveTroop);
        return oversized.Count > 0;
    }

    /// <summary>
    /// Fills up troops whose soldiers have been wounded since they were placed. When no soldiers are left for a troop, it is removed, and a
    /// toast tells the player.
    /// </summary>
    public void Refill()
    {
        var thinned = FindThinned();
        while (thinned.TryDequeue(out var slot))
        {
            var leader = Fill(slot, thinned);
            if (slot.Placement is null)
                UIToastManager.Instance.ShowToastFormat("AdventureTroopThinned", leader?.Name ?? "");
        }
    }

    private void PlaceWithOtherSoldiers(TroopSlot slot, TroopSlotSaveData stored)
    {
        var commanders = new TroopMetaData
        {
            commanderTId = stored.PrimaryCommanderId,
            subCommanderTId = stored.SecondaryCommanderId,
            soldiers = [],
        };
        var formation = Formation.Of(PlaceOf(slot, []));
        formation.LoadDeck(new TroopDeckData { troopMetaDatas = commanders });
        formation.Fill();
        if (IsWorthwhile(slot, formation))
            formation.Place();
    }

    // Whether a troop is large enough to be placed: at least half as large as it could be, and as the largest other one. A smaller one
    // would only be beaten. When it is the only troop, any size will do.
    private bool IsWorthwhile(TroopSlot slot, Formation troop)
    {
        var largest = OrganizedSlots.Where(other => other != slot).Select(CountOf).DefaultIfEmpty().Max();
        var least = largest == 0 ? 0 : Math.Max(largest, troop.Capacity) / 2;
        return troop.SoldierCount > 0 && troop.SoldierCount >= least;
    }

    // Fills up the troop of a slot, and returns its leader.
    private CommanderData? Fill(TroopSlot slot, IReadOnlyCollection<TroopSlot> thinned)
    {
        var formation = Formation.Of(PlaceOf(slot, thinned));
        formation.Fill();
        formation.Place();
        return formation.Primary;
    }

    // Returns the slots with soldiers whom the player no longer has. When soldiers are short, the first slots keep theirs.
    private Queue<TroopSlot> FindThinned()
    {
        var available = MySoldierContextManager.Instance.StatisticSoldierInfos.GetSimpleSoldierMap();
        Queue<TroopSlot> thinned = [];
        foreach (var slot in OrganizedSlots)
        {
            var soldiers = slot.Placement!.Soldiers!;
            if (soldiers.Exists(kind => kind.amount > available.GetValueOrDefault(kind.templateId)))
                thinned.Enqueue(slot);
            else
                soldiers.ForEach(kind => available[kind.templateId] -= kind.amount);
        }
        return thinned;
    }

    public List<AdventureAreaTroopData> GetLineUp() =>
        [
            .. OrganizedSlots.Select(static slot => new AdventureAreaTroopData
            {
                slot = slot.SlotIndex,
                commanderId = slot.Placement!.PrimaryCommanderId,
                subCommanderId = slot.Placement.SecondaryCommanderId,
                soldierList = slot.Placement.Soldiers!,
            }),
        ];

    /// <summary>Opens the formation window for a slot, or says that no commander is left for it.</summary>
    public void Organize(TroopSlot slot)
    {
        var place = PlaceOf(slot, []);
        if (CommanderManager.Instance.CommanderList.All(one => place.TakenCommanders.Contains(one.TemplateId)))
            UIToastManager.Instance.ShowToast("AdventureFailedGodLoading");
        else
            UIManager.Instance.OpenPopupAsync<UIOrganizeTroopPopup>("UIOrganizeTroopPopup", popup => popup.SetData(place));
    }

    // Describes a slot for the formation window. Commanders and soldiers in other troops can't be chosen there, except for the soldiers in
    // those of `thinned`.
    private AdventureSlot PlaceOf(TroopSlot slot, IReadOnlyCollection<TroopSlot> thinned)
    {
        var others = OrganizedSlots.Where(other => other != slot).ToArray();
        var commanders = others
            .SelectMany(static other => (int[])[other.Placement!.PrimaryCommanderId, other.Placement.SecondaryCommanderId])
            .ToHashSet();
        var soldiers = others
            .Except(thinned)
            .SelectMany(static other => other.Placement!.Soldiers!)
            .GroupBy(static kind => kind.templateId)
            .ToDictionary(static kind => kind.Key, static kind => kind.Sum(static one => one.amount));
        return new AdventureSlot(slot.FieldObjectTroop, commanders, soldiers, (main, sub, kinds) => SetTroop(slot, main, sub, kinds));
    }

    private static bool IsOversized(TroopSlotSaveData troop) =>
        Owned(troop.PrimaryCommanderId) is not { } leader
        || troop.Soldiers!.Sum(static kind => kind.amount)
            > CharacterHelper.GetAvailableSoldierTotalCount(leader, Owned(troop.SecondaryCommanderId));

    private static void CreateUserTroop(TroopSlot slot, TroopSlotSaveData placement, List<SoldierData> soldiers)
    {
        var city = MyCharacterContextManager.Instance.MyCityData;
        var record = new UserTroopData
        {
            type = EFieldObjectType.UserTroop,
            characterId = city?.CharacterId ?? 0,
            characterName = city?.Nickname ?? "",
            allianceId = city?.AllianceId ?? 0,
            allianceInitial = city?.AllianceInitial ?? "",
            troopCurrency = [],
        };
        record.troop = slot.Describe(record, placement.PrimaryCommanderId, placement.SecondaryCommanderId, soldiers);
        TroopManager.Instance.OnAddUserTroopData(record)?.SetDirection(slot.Rotation);
    }
}
