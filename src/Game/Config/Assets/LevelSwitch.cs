using System.Reactive.Disposables;

namespace Game.Config;

/// <summary>Which of its levels a configuration is at, and who wants to hear of another one.</summary>
sealed class LevelSwitch<T>(T owner)
{
    readonly List<IObserver<T>> _observers = [];

    /// <summary>As it was asked for: it may lie beyond the levels that there are.</summary>
    public int Level { get; private set; }

    public void Set(int level)
    {
        if (level == Level)
            return;
        Level = level;
        // Whoever hears of it may stop listening.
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

    /// <summary>The record at an index, or the nearest there is.</summary>
    public static TLevel? Pick<TLevel>(TLevel[] levels, int index) where TLevel : class =>
        levels.Length == 0 ? null : levels[Math.Clamp(index, 0, levels.Length - 1)];
}
