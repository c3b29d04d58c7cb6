namespace Verdanth;

/// <summary>A package quest as it stood at the login, and as it stands now.</summary>
public readonly record struct PackageQuestUpdateData(PackageQuestData Previous, PackageQuestData Current);
