using System.Reactive;
using Engine;
using Engine.Streams;

namespace Services.Storage;

/// <summary>
/// The base of everything that a player has earned. Models change the fields of their record and never save anything
/// themselves: each change of an observable field brings the record to the disk.
/// </summary>
/// <example><code>
/// public sealed class PurseData : StoredDataRecord&lt;PurseData&gt;
/// {
///     [JsonProperty("coins")] public readonly ReactiveValue&lt;int&gt; Coins = new();
///
///     public override string StorageKey => "purse";
///     protected override IObservable&lt;Unit&gt; FieldChanges => ChangesOf(Coins);
///     public override void ResetToDefaults() => Coins.Value = 0;
/// }
/// </code></example>
/// <inheritdoc cref="TypedStorageFrontend{T}"/>
public abstract class StoredDataRecord<T> : AutoSaveStorageFrontend<T> where T : StoredDataRecord<T>, new()
{
    readonly Emitter<Unit> _loaded = new();
    IObservable<Unit>? _changes;

    /// <summary>After every completed load.</summary>
    public IObservable<Unit> Loaded => _loaded;

    /// <summary>Every change of a field, and every load.</summary>
    public IObservable<Unit> Changes => _changes ??= FieldChanges.Merge(_loaded);

    /// <summary>See <see cref="ChangesOf"/>. What is not in here must call <see cref="StorageFrontend.SetDirty"/> when it changes.</summary>
    protected abstract IObservable<Unit> FieldChanges { get; }

    /// <summary>Every change of these values, lists and dictionaries.</summary>
    protected static IObservable<Unit> ChangesOf(params IChanging[] fields) =>
        Observable.Merge(Array.ConvertAll(fields, static field => field.Changed));

    protected sealed override IObservable<Unit> ObserveChanges() => Changes;

    protected override void OnInitialized()
    {
        base.OnInitialized();
        _loaded.OnNext(Unit.Default);
    }
}
