namespace Realm;

/// <summary>Something that a player has done. `DeedKind` says what its amount, subject and level mean.</summary>
public readonly record struct Deed(DeedKind Kind, long Amount, string Subject, int Level);
