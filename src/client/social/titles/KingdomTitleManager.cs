namespace Verdanth;

/// <summary>The titles of the kingdom. Nobody can give one yet.</summary>
public sealed class KingdomTitleManager : VanillaSingleton<KingdomTitleManager>
{
    public bool CanAppointTitle(int ownTitleTemplateId, int targetTitleTemplateId) => false;
}
