using Game.Models;
using SVCore;

namespace Game.Clients;

/// <summary>
/// The book of a level's money. Bucks are only counted; what the player keeps are the rewards, once, and only when he has won.
/// The level does not end while a transaction is open, such as coins that fly.
/// </summary>
public sealed class LevelEarningsLedger
{
    readonly HashSet<object> _openTransactions = [];

    /// <summary>Bucks that guests have paid.</summary>
    public IntAccount Earned { get; } = new();

    /// <summary>Bucks that guests would have paid if all of them had been served at once.</summary>
    public IntAccount Possible { get; } = new();

    public IntAccount SoftRewards { get; } = new();

    public IntAccount UpgradePoints { get; } = new();

    /// <summary>The currency in which upgrade points are paid.</summary>
    public CurrencyTypeEnum UpgradeCurrency { get; set; }

    /// <summary>True once the book is closed, paid out or not.</summary>
    public bool IsCommitted { get; private set; }

    public bool HasOpenTransactions => _openTransactions.Count > 0;

    /// <summary>Opens a transaction, which ends when the result is disposed.</summary>
    public IDisposable OpenTransaction() => new Transaction(_openTransactions);

    /// <summary>Closes the book and pays out the rewards.</summary>
    public void Commit(ICurrencyWallet wallet)
    {
        if (IsCommitted)
            return;
        IsCommitted = true;
        foreach (var (amount, source) in SoftRewards.Entries)
            wallet.Add(CurrencyTypeEnum.Soft, amount, source);
        foreach (var (amount, source) in UpgradePoints.Entries)
            wallet.AddPending(UpgradeCurrency, amount, source);
    }

    /// <summary>Closes the book without paying anything.</summary>
    public void Discard() => IsCommitted = true;

    sealed class Transaction : IDisposable
    {
        readonly HashSet<object> _open;

        public Transaction(HashSet<object> open)
        {
            _open = open;
            _open.Add(this);
        }

        public void Dispose() => _open.Remove(this);
    }

    /// <summary>Adds up amounts of one kind, and knows how much each source has brought.</summary>
    public abstract class Account<T>
    {
        readonly List<(T Amount, GenericOperationSource Source)> _entries = [];

        public EventChannel<AccountChange<T>> Changed { get; } = new("");

        public T Total { get; private set; } = default!;

        /// <summary>The sum of each source, in the order in which the sources first came.</summary>
        public IReadOnlyList<(T Amount, GenericOperationSource Source)> Entries => _entries;

        public T Get(GenericOperationSource source)
        {
            var at = IndexOf(source);
            return at < 0 ? default! : _entries[at].Amount;
        }

        /// <summary>Adds an amount and tells the change, even when the amount is 0.</summary>
        public void Add(T amount, GenericOperationSource source)
        {
            Total = Combine(Total, amount);
            var at = IndexOf(source);
            if (at < 0)
                _entries.Add((amount, source));
            else
                _entries[at] = (Combine(_entries[at].Amount, amount), source);
            Changed.Invoke(new(Total, amount, source));
        }

        public void Clear()
        {
            _entries.Clear();
            Total = default!;
        }

        protected abstract T Combine(T a, T b);

        int IndexOf(GenericOperationSource source) => _entries.FindIndex(entry => entry.Source == source);
    }

    public sealed class IntAccount : Account<int>
    {
        protected override int Combine(int a, int b) => a + b;
    }

    /// <param name="Total">The whole sum after the change.</param>
    public sealed record AccountChange<T>(T Total, T Amount, GenericOperationSource Source) : IEventArgs;
}
