using Game.Equipment;
using Game.World;
using Varnholt.Tools;

namespace Game.Clients;

/// <summary>
/// Tells visitors where to stroll, when to think of something and when to leave, so that a restaurant behind a menu is alive.
/// </summary>
public sealed class DecorClientsDirector
{
    const int MostVisitors = 3;
    const float ShortestThought = 4, LongestThought = 6, ShortestStay = 1.5f, LongestStay = 4;   // seconds
    const float ThoughtChance = 0.7f;      // of a first thought
    const float ThoughtWeariness = 0.8f;   // the higher, the rarer are further thoughts

    static readonly ClientThought[] _topics = [ClientThought.Food, ClientThought.Weather];

    readonly List<Visitor> _visitors = [];
    readonly List<DecorClientTargetView> _freeTargets = [];
    DecorClientsSpawner _spawner = null!;
    RestaurantView _restaurant = null!;
    bool _isStarted, _isStopped;

    /// <summary>What a visitor can think of: how he feels, and one topic.</summary>
    readonly record struct DecorThoughtPair(ClientThought Mood, ClientThought Topic);

    sealed class Visitor(DecorClient client, DecorThoughtPair thoughts)
    {
        public DecorClient Client { get; } = client;
        public DecorThoughtPair Thoughts { get; } = thoughts;
        public int ThoughtCount { get; set; }
        public bool HasJustThought { get; set; }
    }

    public void Start(DecorClientsSpawner spawner, RestaurantView restaurant)
    {
        _spawner = spawner;
        _restaurant = restaurant;
        _isStarted = true;
        restaurant.GetDecorTargetsNonAlloc(_freeTargets);
    }

    /// <summary>Lets somebody come, and tells all who are free what to do. Call it once a frame.</summary>
    public void Update()
    {
        if (!_isStarted || _isStopped)
            return;
        Invite();
        for (var i = 0; i < _visitors.Count; i++)
            if (_visitors[i].Client.IsFree)
                Direct(_visitors[i]);
    }

    void Invite()
    {
        if (_visitors.Count >= MostVisitors || _freeTargets.Count == 0 || !_spawner.TrySpawn(out var client))
            return;
        var mood = Engine.Random.Value > 0.5f ? ClientThought.Happy : ClientThought.Neutral;
        var visitor = new Visitor(client, new(mood, RandomTools.RandomItem(_topics)));
        _visitors.Add(visitor);
        client.OnDestroyed.AddListener(() => { _visitors.Remove(visitor); });
    }

    void Direct(Visitor visitor)
    {
        var client = visitor.Client;
        var former = client.CurrentTarget;
        client.UpdateMood(DrawMood(isSomewhere: former != null));
        if (client.WantsExit || _freeTargets.Count == 0)
        {
            client.PlayExit(_restaurant.ClientExitPosition);
            visitor.HasJustThought = false;
            Free(former);
            return;
        }
        var chance = visitor.HasJustThought ? 0 : ThoughtChance / MathF.Pow(visitor.ThoughtCount + 1, ThoughtWeariness);
        visitor.HasJustThought = former != null && chance > Engine.Random.Value;
        if (visitor.HasJustThought)
        {
            var thought = Engine.Random.Value < 0.5f ? visitor.Thoughts.Mood : visitor.Thoughts.Topic;
            client.PlayThoughts(thought, Engine.Random.Range(ShortestThought, LongestThought));
            visitor.ThoughtCount++;
            return;
        }
        var target = RandomTools.RandomItem(_freeTargets)!;
        _freeTargets.Remove(target);
        client.PlayTarget(target, Engine.Random.Range(ShortestStay, LongestStay));
        Free(former);
    }

    /// <summary>Chooses a mood by chance. A visitor who has something to look at is never sad.</summary>
    static ClientMood DrawMood(bool isSomewhere) => Engine.Random.Value switch
    {
        < 0.4f when !isSomewhere => ClientMood.Sad,
        < 0.8f when !isSomewhere => ClientMood.Neutral,
        < 0.5f => ClientMood.Neutral,
        _ => ClientMood.Happy,
    };

    void Free(DecorClientTargetView? target)
    {
        if (target != null && !_freeTargets.Contains(target))
            _freeTargets.Add(target);
    }

    /// <summary>Lets everybody go at once.</summary>
    public void Stop()
    {
        if (_isStopped)
            return;
        _isStopped = true;
        foreach (var visitor in _visitors.ToArray())
            visitor.Client.Release();
    }
}
