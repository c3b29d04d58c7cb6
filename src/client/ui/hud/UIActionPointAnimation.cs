using Engine;
using R3;

namespace Verdanth;

/// Action points that have just been spent float away.
public sealed class UIActionPointAnimation : UIBase
{
    private Label? _txtmAmount;

    /// The floater itself, a second later.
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

    public void Deinitialize() => _disposables.Clear();
}
