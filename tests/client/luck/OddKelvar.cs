namespace Verdanth.Luck;

/// <summary>A platform that has a window for the account, and whose servers may rest.</summary>
internal sealed class OddKelvar : LocalKelvar
{
    public bool IsResting { get; set; }

    public override BWPAuthenticationEnvironment GetAuthenticationEnvironment() => BWPAuthenticationEnvironment.PLAZA;

    public override Task<EPlatformResult> CheckMaintenance(string gameServerCode) =>
        Task.FromResult(IsResting ? EPlatformResult.Maintenance : EPlatformResult.Success);
}
