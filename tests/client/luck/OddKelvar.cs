namespace Verdanth.Luck;

/// <summary>
/// A platform on which the player has a full account instead of a guest's, and whose servers can be closed for maintenance.
/// </summary>
internal sealed class OddKelvar : LocalKelvar
{
    public bool IsResting { get; set; }

    public override async Task<PlatformUser?> SignIn() => await base.SignIn() is { } guest ? guest with { LoginType = 1 } : null;

    public override BWPAuthenticationEnvironment GetAuthenticationEnvironment() => BWPAuthenticationEnvironment.PLAZA;

    public override Task<EPlatformResult> CheckMaintenance(string gameServerCode) =>
        Task.FromResult(IsResting ? EPlatformResult.Maintenance : EPlatformResult.Success);
}
