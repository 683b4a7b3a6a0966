namespace Game.Clients;

/// <summary>
/// One thing that a guest wants or does next. A visit is a list of them, made when the guest comes and walked from the first to
/// the last; the station that accepts one serves it and says how it went.
/// </summary>
/// <param name="debugName">The name that developers and the log use.</param>
/// <param name="isAuxiliary">True for what is no service of the player, such as walking somewhere.</param>
public abstract class WishStep(string debugName = "", bool isAuxiliary = true) : IDisposable
{
    public enum WishState
    {
        Queued = 0,

        /// <summary>A station serves the wish.</summary>
        Process = 1,

        Completed = 2,
    }

    public enum Outcome
    {
        Success = 0,
        Failed = 1,
    }

    /// <summary>How long the guest waits for the wish. Without a length he waits for ever, and shows no patience.</summary>
    public PatienceProfile Timeout { get; set; }

    public WishState State { get; set; }

    /// <summary>False while the patience timer is lent by a station, which alone pauses and ends it.</summary>
    public bool OwnsTimer { get; set; } = true;

    public PatienceTimer? PatienceTimer { get; set; }

    /// <summary>How the step went; null until it is finished or skipped.</summary>
    public WishResult? Result { get; set; }

    /// <summary>Rules that must hold when the step comes up. Otherwise the guest skips it.</summary>
    public WishRouteTemplates? Precondition { get; set; }

    /// <summary>What the guest's bubble counts down: his patience, or the work of a station.</summary>
    public CountdownTimer? ActiveTimer { get; set; }

    /// <summary>True for what is no service of the player. It counts for nothing in a level, and earns no likes or smiles.</summary>
    public bool IsAuxiliary { get; } = isAuxiliary;

    public virtual string DebugName { get; } = debugName;

    /// <summary>How much of the wish was served, from 0 to 1.</summary>
    public virtual float SuccessRate => Result is { Outcome: Outcome.Success } ? 1 : 0;

    /// <summary>Lets the wish fail because nobody has served it in time.</summary>
    public void TimeOut()
    {
        State = WishState.Completed;
        Result = new(Outcome.Failed);
        Result.SetServiceInfo(new ServiceInfo { TimedOut = true });
    }

    public void Dispose() => PatienceTimer?.Dispose();

    /// <summary>How a step went, and what the station hands on to the steps behind it.</summary>
    public sealed class WishResult
    {
        static readonly IServiceInfo _unknown = new ServiceInfo();

        readonly Dictionary<Type, IWishPayload> _payloads = [];

        /// <param name="payloads">At most one of each type.</param>
        public WishResult(Outcome outcome, params ReadOnlySpan<IWishPayload> payloads)
        {
            Outcome = outcome;
            foreach (var payload in payloads)
                _payloads.Add(payload.GetType(), payload);
        }

        public Outcome Outcome { get; }

        /// <summary>How patient the guest still was. Says nothing until the service is over.</summary>
        public IServiceInfo ServiceInfo { get; private set; } = _unknown;

        public IReadOnlyDictionary<Type, IWishPayload> Payloads => _payloads;

        public void SetServiceInfo(IServiceInfo info) => ServiceInfo = info;

        /// <summary>What the station handed on of exactly this type, or null.</summary>
        public T? GetPayload<T>() where T : class, IWishPayload => _payloads.GetValueOrDefault(typeof(T)) as T;

        /// <summary>Copies the outcome and the payloads for another guest.</summary>
        public WishResult Clone() => new(Outcome, [.. _payloads.Values]);
    }

    public interface IServiceInfo
    {
        bool TimedOut { get; }

        /// <summary>How patient the guest was when he was served; null when patience played no part.</summary>
        PatiencePhase? Phase { get; }
    }

    public sealed class ServiceInfo : IServiceInfo
    {
        public PatiencePhase? Phase { get; set; }

        public bool TimedOut { get; set; }
    }
}
