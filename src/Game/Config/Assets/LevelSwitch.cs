using System.Reactive.Disposables;

namespace Game.Config;

/// <summary>The present level of a configuration. Tells its observers whenever that changes.</summary>
sealed class LevelSwitch<T>(T owner)
{
    readonly List<IObserver<T>> _observers = [];

    /// <summary>The level that was asked for. It may lie beyond the last one that exists.</summary>
    public int Level { get; private set; }

    public void Set(int level)
    {
        if (level == Level)
            return;
        Level = level;
        // An observer may unsubscribe when it is told.
        foreach (var observer in _observers.ToArray())
            observer.OnNext(owner);
    }

    public IDisposable Subscribe(IObserver<T> observer)
    {
        _observers.Add(observer);
        observer.OnNext(owner);
        return Disposable.Create(() => _observers.Remove(observer));
    }

    public void Reset()
    {
        _observers.Clear();
        Level = 0;
    }

    /// <summary>The level at an index, or the nearest one that exists.</summary>
    public static TLevel? Pick<TLevel>(TLevel[] levels, int index) where TLevel : class =>
        levels.Length == 0 ? null : levels[Math.Clamp(index, 0, levels.Length - 1)];
}
