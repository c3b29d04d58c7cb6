using NetworkMessage;
using R3;

namespace Verdanth;

/// One kind of currency or point, and how much of it the player has. MyCharacterContextManager keeps one for each kind.
public abstract class ResourceStuffBase(EStuffType stuffType, long amount) : IDisposable
{
    protected const int NeverMS = int.MaxValue;

    private readonly ReactiveProperty<long> _amountReactive = new(amount);

    public EStuffType StuffType => stuffType;

    /// The member's name in ECurrencyType or EPointType.
    public abstract string Id { get; }
    public abstract int TemplateId { get; }

    /// What the player can spend.
    public virtual long Amount
    {
        get => OwnAmount;
        set => _amountReactive.Value = value;
    }

    /// Without a currency that counts with this one.
    public long OwnAmount => _amountReactive.Value;

    /// The own amount, now and whenever it changes.
    public Observable<long> AmountObservable => _amountReactive;

    /// Since when the next one is growing.
    public DateTime LastChargeTime { get; protected set; }

    public virtual bool IsAutoCharge => false;
    public virtual int MaxChargeCount => 0;
    public virtual EResetType ResetType => EResetType.None;
    public virtual int GetChargeIntervalMS() => NeverMS;

    /// It has stopped growing by itself.
    public bool IsOverMaxChargeCount => IsAutoCharge && Amount >= MaxChargeCount;

    public virtual void Dispose() { }
}
