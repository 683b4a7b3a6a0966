using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;
using SVCore;

namespace Players;

/// <summary>Reads what the staff says while a level is played, and finds out whether it is true.</summary>
sealed class Words : Behaviour
{
    const double SecondsToWipe = 1, SecondsToOrder = 1.5, SecondsToReturn = 0.2, SecondsToRead = 0.4;

    readonly List<WaiterSpeechBubble> _bubbles = [];
    readonly Dictionary<WaiterSpeechBubble, Said> _said = [];
    readonly List<Client> _clients = [];
    readonly List<TableViewPlacement> _tables = [], _taken = [];
    readonly List<Visit> _visits = [];
    GameSession _session = null!;
    double _untilLook, _refused = double.MinValue;
    int _asking = 1;
    IDisposable? _refusals;

    /// <summary>A visit of the waiter to a table where nobody had ordered.</summary>
    sealed class Visit(TableViewPlacement table)
    {
        public readonly TableViewPlacement Table = table;
        public double Left = double.MaxValue, Ordered = double.MaxValue;
    }

    sealed class Said
    {
        public uint Generation;
        public string What = "";
        public TableViewPlacement? Table;
        public double Untrue;
        public bool IsCounted;
    }

    public void Begin(GameSession session)
    {
        _session = session;
        _refusals = session.Events.OnNoFreeTables.AddListener(refusal =>
        {
            _asking = refusal.GroupSize;
            _refused = CoreHub.TimeTools.ModelTime;
            Tapper.Add("(no free table, and wiped at once)", 1, 0);
        });
    }

    protected override void OnUpdate()
    {
        if (_session == null || Time.Delta == 0 || _session.State != SessionState.Play || _session.IsFinished)
            return;
        _untilLook -= Time.Delta;
        if (_untilLook <= 0)
        {
            _bubbles.Clear();
            _bubbles.AddRange(CoreHub.FloatingHintManager.Canvas!.GetAllInChildren<WaiterSpeechBubble>(includeInactive: true));
            _untilLook = 2;
        }
        _clients.Clear();
        _session.Clients.CopyClientsTo(_clients);
        _session.Tables.GetTablesByCleanState(_tables, CleanState.Cleaning);
        if (_tables.Count > 0 && CoreHub.TimeTools.ModelTime - _refused < SecondsToWipe)
        {
            Tapper.Add("(no free table, and wiped at once)", 0, 1);
            _refused = double.MinValue;
        }
        foreach (var bubble in _bubbles)
            if (!bubble.IsReleased && bubble.Sprite1.Value != null)
                Read(bubble);
        _visits.RemoveAll(IsOver);
    }

    /// <summary>True when nobody can order any more who would have called the waiter back.</summary>
    bool IsOver(Visit visit)
    {
        var now = CoreHub.TimeTools.ModelTime;
        var agents = _session.AgentManager;
        if (visit.Left == double.MaxValue)
        {
            if (!agents.IsBusy(AgentType.Waiter))
                visit.Left = now;
            return false;
        }
        if (visit.Ordered == double.MaxValue)
        {
            if (HasOrder(visit.Table))
                visit.Ordered = now;
            return now > visit.Left + SecondsToOrder;
        }
        if (now < visit.Ordered + SecondsToReturn)
            return false;
        if (!agents.HasWork(AgentType.Waiter) && HasOrder(visit.Table))
            Tapper.Add("(left, and the order comes at once)", 0, 1);
        return true;
    }

    void Read(WaiterSpeechBubble bubble)
    {
        if (!_said.TryGetValue(bubble, out var said) || said.Generation != bubble.SpawnGeneration)
        {
            var waiter = _session.AgentManager.GetAgentView(AgentType.Waiter)!.Transform.Position;
            _said[bubble] = said = new() { Generation = bubble.SpawnGeneration, What = bubble.Sprite1.Value!.Name };
            said.Table = _session.RestaurantView.Placements.OfType<TableViewPlacement>()
                .MinBy(table => Vector3.DistanceSquared(table.GetServentaCoordinates().Position, waiter));
            Tapper.Add("(bubble that outlives its reason)", 1, 0);
            if (said.What.Contains("silence"))
            {
                Tapper.Add("(left, and the order comes at once)", 1, 0);
                _visits.Add(new(said.Table!));
            }
        }
        said.Untrue = IsTrue(said) ? 0 : said.Untrue + Time.Delta;
        if (said.Untrue < SecondsToRead || said.IsCounted)
            return;
        said.IsCounted = true;
        Tapper.Add("(bubble that outlives its reason)", 0, 1);
        Tapper.Add($"(  it shows {said.What})", 1, 1);
    }

    bool IsTrue(Said said)
    {
        if (said.What.Contains("silence"))
            return !HasOrder(said.Table!);
        if (said.What.Contains("hands-full"))
            return _session.AgentManager.WaiterHands!.IsFull;
        if (!said.What.Contains("icon-no-table"))
            return true;
        _session.Tables.GetTablesByCleanState(_tables, CleanState.Clean, CleanState.Cleaning);
        _session.Tables.GetTablesByOccupancy(_taken, isOccupied: true);
        return !_tables.Exists(table => table.IsViewInstantiated && table.GetClientSlotsCount >= _asking && !_taken.Contains(table));
    }

    bool HasOrder(TableViewPlacement table) => _clients.Exists(guest =>
        guest.CurrentWish is OrderWishStep { State: WishStep.WishState.Process, Result: null }
        && _session.Tables.TryGetClientTable(guest.Id, out var at, out _)
        && at == table);

    protected override void OnDestroy() => _refusals?.Dispose();
}
