namespace Realm;

/// <summary>A member's job that the others can shorten, once each.</summary>
public sealed class HelpRequest
{
    public AllianceSupportRequestView View = new();
    public readonly List<long> Helpers = [];
}
