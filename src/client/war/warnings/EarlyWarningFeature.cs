using NetworkMessage;

namespace Verdanth.Entries;

/// <summary>Warnings of those who march on the player. The fields switch their source when they are entered.</summary>
internal sealed class EarlyWarningFeature : GameFeature
{
    protected override void Bind() => On<UC_EARLYWARNING>(message => EarlyWarningPortableManager.Instance.OnUC_EARLYWARNING(message));

    public override void EndLogin() => EarlyWarningManager.Instance.Initialize();

    public override void ClearWorld() => EarlyWarningManager.Instance.Release();

    public override void Visiting() => EarlyWarningManager.Instance.InitializeWithPortable();
}
