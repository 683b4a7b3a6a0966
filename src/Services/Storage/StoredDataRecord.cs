using System.Reactive;
using Engine;
using Engine.Streams;

namespace Services.Storage;

/// <summary>
/// A record of what the player has earned. Models change the fields of their record and never save anything themselves: each change of an
/// observable field brings the record to the disk.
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

    /// <summary>Tells each time that the record has been loaded.</summary>
    public IObservable<Unit> Loaded => _loaded;

    /// <summary>Tells every change of a field, and every load.</summary>
    public IObservable<Unit> Changes => _changes ??= FieldChanges.Merge(_loaded);

    /// <summary>
    /// Tells changes of the stored fields, with the help of <see cref="ChangesOf"/>. Call <see cref="StorageFrontend.SetDirty"/> when a
    /// field changes that is not part of it.
    /// </summary>
    protected abstract IObservable<Unit> FieldChanges { get; }

    /// <summary>Tells every change of these values, lists and dictionaries.</summary>
    protected static IObservable<Unit> ChangesOf(params IChanging[] fields) =>
        Observable.Merge(Array.ConvertAll(fields, static field => field.Changed));

    protected sealed override IObservable<Unit> ObserveChanges() => Changes;

    protected override void OnInitialized()
    {
        base.OnInitialized();
        _loaded.OnNext(Unit.Default);
    }
}
