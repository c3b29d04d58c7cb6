using R3;

namespace Verdanth;

/// <summary>Shows how many action points have just been spent: the number floats away.</summary>
public sealed class UIActionPointAnimation : UIBase
{
    private Label? _txtmAmount;

    /// <summary>Emits this object after a second, when the number is gone and the object can be removed.</summary>
    public Subject<UIActionPointAnimation> OnReachedObservable { get; } = new();

    public string Amount
    {
        get => _txtmAmount.OrNull()?.Text ?? "";
        set => _txtmAmount.SetTextSafe(value);
    }

    public void Initialize(long amount)
    {
        Amount = amount.ToThousandSeperated();
        Observable.Timer(TimeSpan.FromSeconds(1)).Subscribe(_disposables, _ => OnReachedObservable.OnNext(this));
    }

    [Listed]
    public void Deinitialize() => _disposables.Clear();
}
