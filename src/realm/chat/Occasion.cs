namespace Realm;

/// <summary>
/// What a computer-played neighbour speaks about. Each occasion has phrases of its own, which are used in turn.
/// Worlds save the members by their names, so none may be renamed or removed.
/// </summary>
public enum Occasion
{
    /// <summary>Small talk in the kingdom's room.</summary>
    KingdomTalk,

    /// <summary>Small talk in an alliance's room.</summary>
    AllianceTalk,

    /// <summary>The chat text with which a computer-played neighbour shares a place on the map.</summary>
    Place,

    /// <summary>From here to `Anything`: answers to a player's text. Each name tells what that text is about.</summary>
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

    /// <summary>An ally's answer to a call for help, which means something else between allies.</summary>
    HelpAmongAllies,

    /// <summary>An ally's answer about war.</summary>
    WarAmongAllies,

    /// <summary>The end of a letter.</summary>
    LetterEnd,

    /// <summary>A letter or an answer to a player who has burnt the writer's city.</summary>
    Revenge,

    /// <summary>An answer to an ally who asks for goods.</summary>
    GoodsAmongAllies,

    /// <summary>An answer to sad news.</summary>
    Sorrow,
}
