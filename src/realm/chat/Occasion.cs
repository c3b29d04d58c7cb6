namespace Realm;

/// <summary>On what occasion a neighbour speaks by himself. Each has phrases of its own, which come in turn.</summary>
public enum Occasion
{
    /// <summary>Small talk in the kingdom's room, and in an alliance's.</summary>
    KingdomTalk,
    AllianceTalk,

    /// <summary>Beside a place on the map.</summary>
    Place,

    /// <summary>Worlds of earlier versions have kept turns of these.</summary>
    Greeting,
    Farewell,
    Thanks,
    Goods,
    Peace,
    Help,
    War,
    Joining,
    Question,
    Anything,
    HelpAmongAllies,
    WarAmongAllies,

    /// <summary>The end of a letter.</summary>
    LetterEnd,

    /// <summary>A letter to whoever has burnt the writer's city.</summary>
    Revenge,
}
