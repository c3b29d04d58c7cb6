using R3;

namespace Verdanth;

/// <summary>One kind of currency or point, and how much of it the player has. MyCharacterContextManager keeps one for each kind.</summary>
public abstract class ResourceStuffBase(EStuffType stuffType, long amount) : IDisposable
{
    protected const int NeverMS = int.MaxValue;

    private readonly ReactiveProperty<long> _amountReactive = new(amount);

    public EStuffType StuffType => stuffType;

    /// <summary>The member's name in ECurrencyType or EPointType.</summary>
    public abstract string Id { get; }
    public abstract int TemplateId { get; }

    /// <summary>What the player can spend.</summary>
    public virtual long Amount
    {
        get => OwnAmount;
        set => _amountReactive.Value = value;
    }

    /// <summary>The amount of this kind alone, without another currency that counts with it.</summary>
    public long OwnAmount => _amountReactive.Value;

    /// <summary>`OwnAmount`, now and whenever it changes.</summary>
    [Listed]
    public Observable<long> AmountObservable => _amountReactive;

    /// <summary>When the wait for the next point began.</summary>
    public DateTime LastChargeTime { get; protected set; }

    public virtual bool IsAutoCharge => false;
    public virtual int MaxChargeCount => 0;
    public virtual EResetType ResetType => EResetType.None;

    public virtual int GetChargeIntervalMS() => NeverMS;

    /// <summary>True when the amount has reached the maximum up to which it grows by itself.</summary>
    public bool IsOverMaxChargeCount => IsAutoCharge && Amount >= MaxChargeCount;

    public virtual void Dispose() { }
}
