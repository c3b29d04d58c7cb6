namespace Realm;

/// <summary>On what occasion a neighbour speaks. Each has phrases of its own, which come in turn.</summary>
public enum Occasion
{
    /// <summary>Small talk in the kingdom's room, and in an alliance's.</summary>
    KingdomTalk,
    AllianceTalk,

    /// <summary>Beside a place on the map.</summary>
    Place,

    /// <summary>What somebody is answered, by what his words were about.</summary>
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

    /// <summary>The same among allies, where help and war are something else.</summary>
    HelpAmongAllies,
    WarAmongAllies,

    /// <summary>The end of a letter.</summary>
    LetterEnd,

    /// <summary>A letter to whoever has burnt the writer's city.</summary>
    Revenge,

    /// <summary>An answer to an ally who needs goods, and one to sad news.</summary>
    GoodsAmongAllies,
    Sorrow,
}
