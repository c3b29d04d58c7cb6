namespace Realm;

/// <summary>
/// What quests, events and rankings count. A subject is a row's id or the name of an enumeration's member.
/// Worlds save the members by their names, so none may be renamed or removed.
/// </summary>
public enum DeedKind
{
    LoggedIn,

    /// <summary>The player earned something. Subject: the currency, point or item.</summary>
    Earned,

    /// <summary>The player spent something. Subject: the currency, point or item.</summary>
    Spent,

    /// <summary>A building has a new level. Subject: its `EBuildingType`. Level: the new one.</summary>
    Built,

    /// <summary>The player collected resources from the city's buildings. Subject: the currency.</summary>
    Collected,

    /// <summary>Subject: the research. Level: the one that is begun.</summary>
    ResearchBegun,

    /// <summary>Subject: the research. Level: the new one.</summary>
    Researched,

    /// <summary>Amount: soldiers. Subject: their `EUnitCategory`. Level: their tier.</summary>
    Trained,

    /// <summary>Amount: soldiers.</summary>
    Healed,

    /// <summary>
    /// Building work has ended, or the player has collected what training, research or healing has brought. A deed such as `Trained` may
    /// have come earlier, when the work's time was over.
    /// </summary>
    Fetched,

    /// <summary>Hourglasses or gems were used. Amount: the seconds that they saved. Level: how many hourglasses.</summary>
    Accelerated,

    /// <summary>Subject: the item.</summary>
    ItemUsed,

    /// <summary>Amount: pieces. Subject: the store.</summary>
    Bought,

    /// <summary>Amount: gems that came out of a package.</summary>
    GemsBought,

    /// <summary>Amount: chests. Subject: their kind.</summary>
    ChestOpened,

    /// <summary>
    /// A commander joined, or has more experience, a new grade, skill, ability, blessing or post. Subject: the commander.
    /// </summary>
    CommanderChanged,

    /// <summary>A troop set out.</summary>
    Marched,

    /// <summary>A troop brought resources home from one gather point. Subject: the currency.</summary>
    Gathered,

    /// <summary>A monster was beaten. Subject: its group, or "MonsterNest" for every nest. Level: its level.</summary>
    Beaten,

    /// <summary>Amount: soldiers of other characters.</summary>
    Killed,

    /// <summary>A scout set out.</summary>
    Scouted,

    /// <summary>Amount: cells of fog.</summary>
    FogCleared,
    MemorialRestored,
    DispatchBegun,
    DispatchDone,
    AllianceJoined,

    /// <summary>Amount: allies' requests.</summary>
    Helped,

    /// <summary>The player gave to the alliance's research.</summary>
    Funded,
    GiftOpened,

    /// <summary>A site was finished with a troop of the player's in it. Subject: its `EAllianceBuildingType`.</summary>
    AllianceBuilt,

    /// <summary>An adventure's stage. Amount: new stars.</summary>
    StageCleared,

    /// <summary>Nothing raises this any more, but older worlds have saved it, and couldn't be read without it.</summary>
    TrainingBegun,
}
