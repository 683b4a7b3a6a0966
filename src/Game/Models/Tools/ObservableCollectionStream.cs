using System.Reactive.Disposables;
using Engine;
using Engine.Streams;

namespace Game.Models;

/// <summary>A list that tells its changes in one stream. The stream begins with the items that are in the list already.</summary>
public sealed class ObservableCollectionStream<T> : IObservable<CollectionChange<T>>
{
    public ReactiveList<T> Items { get; } = [];

    /// <summary>Tells of items that are added or replaced, not of those that are removed.</summary>
    public IDisposable Subscribe(IObserver<CollectionChange<T>> observer) =>
        Subscribe(observer, CollectionChangeKind.Add | CollectionChangeKind.Replace);

    public IDisposable Subscribe(IObserver<CollectionChange<T>> observer, CollectionChangeKind kinds)
    {
        var subscriptions = new CompositeDisposable();
        if ((kinds & CollectionChangeKind.Add) != 0)
        {
            foreach (var item in Items)
                observer.OnNext(new(CollectionChangeKind.Add, item));
            Follow(Items.Added.Select(static change => change.Value), CollectionChangeKind.Add);
        }
        if ((kinds & CollectionChangeKind.Replace) != 0)
            Follow(Items.Replaced.Select(static change => change.New), CollectionChangeKind.Replace);
        if ((kinds & CollectionChangeKind.Remove) != 0)
            Follow(Items.Removed.Select(static change => change.Value), CollectionChangeKind.Remove);
        return subscriptions;

        void Follow(IObservable<T> items, CollectionChangeKind kind) =>
            subscriptions.Add(items.Subscribe(item => observer.OnNext(new(kind, item))));
    }
}
