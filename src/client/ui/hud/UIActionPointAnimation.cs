using Engine;
using R3;

namespace Verdanth;

/// <summary>Action points that have just been spent float away.</summary>
public sealed class UIActionPointAnimation : UIBase
{
    private Label? _txtmAmount;

    /// <summary>The floater itself, a second later.</summary>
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
