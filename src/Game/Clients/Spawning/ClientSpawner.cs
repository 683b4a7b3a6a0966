using System.Diagnostics.CodeAnalysis;
using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Collections;
using Varnholt.Tools.EnumExtensions;
using Node = Game.Config.ClientSequenceJConfig.DerandomizedSequence.DerandomizedNode;
using NodeFlags = Game.Config.ClientSequenceJConfig.NodeFlags;

namespace Game.Clients;

/// <summary>
/// Brings the guests of a level into the restaurant, one after another as the plan says, and offers the wish of each to the
/// stations. Nobody comes before the figures of the guests are loaded, and those of the first can be seen.
/// </summary>
public sealed class ClientSpawner : IClientRegistry
{
    const double SecondsBetweenExtraClients = 2;
    const float FreezeSeconds = 0.3f;
    const float FirstSeconds = 5;       // the pictures of guests who come in this time are loaded before the level begins
    const double LongestDressing = 3;   // seconds of a level for which a slow machine may keep the first guests back

    readonly List<Client> _clients = [], _blockers = [];
    readonly List<SpawnQueueEntry> _queue = [];
    readonly Dictionary<string, ClientGroup> _groups = [];
    readonly Dictionary<ClientViewType, ClientView> _views = [];
    readonly List<ClientViewConfig> _expected = [];
    readonly ReactiveFloatValue _freezeAmount = new();
    readonly CompositeDisposable _disposables = [];
    readonly GameSession _session;
    readonly ClientViewsDB? _viewsDB;
    float _freezeVelocity;
    int _next;         // place of the next guest in the queue
    bool _isStarted;   // guests have begun to come
    bool _isAsked;     // somebody wants the next guest to come as soon as he can

    /// <param name="viewsDB">The looks of guests. Without it only those come that are added from outside.</param>
    public ClientSpawner(ClientSequenceJConfig.DerandomizedSequence sequence, GameSession session, ClientViewsDB? viewsDB)
    {
        (_session, _viewsDB) = (session, viewsDB);
        _disposables.Add(session.Events.OnExtraClientRequest.AddListener(request => InviteMore(request.Count)));
        Load(sequence);
    }

    /// <param name="Delay">Seconds that this guest still waits when the one before him has come.</param>
    readonly record struct SpawnQueueEntry(Node Node, double Delay);

    public ClientSequenceJConfig.DerandomizedSequence Sequence { get; private set; }

    /// <summary>Guests who are still to come, or on their way onto the screen.</summary>
    public int ClientsLeftToSpawn { get; private set; }

    public int SpawnedClients { get; private set; }

    public double GuestTime { get; private set; }

    /// <summary>True when the figures of the guests are loaded, and the first of them can be seen.</summary>
    public bool IsReady { get; private set; }

    public Client? FirstClient => _clients.Count > 0 ? _clients[0] : null;

    /// <summary>Loads the figures of those who come as the plan says.</summary>
    public async Task PreloadViewsAsync()
    {
        var plan = Sequence;
        IsReady = false;
        if (_viewsDB is { } all && plan.Nodes.Count > 0)
        {
            foreach (var look in plan.Nodes.Select(static node => node.Trait.ViewType))
                if (all.TryGet(look, out var config))
                    await LoadAsync(config);
            // Others help out where a kind has fewer looks than guests, or nobody has drawn one.
            for (var i = 0; i < all.Count && _views.Count < plan.Nodes.Count; i++)
                await LoadAsync(all[i]);
            await DressFirstAsync();
        }
        if (_disposables.IsDisposed || plan != Sequence)
            return;   // another plan has its own figures loaded
        IsReady = true;
        await DressAsync();
    }

    /// <summary>Loads a figure. One that cannot be loaded is logged, and holds up none of the others.</summary>
    async Task LoadAsync(ClientViewConfig look)
    {
        if (_disposables.IsDisposed || _views.ContainsKey(look.Type))
            return;
        _expected.Add(look);
        try
        {
            _views[look.Type] = await look.ExpectAsync();
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }

    /// <summary>
    /// Waits for the pictures of the guests who come at once, so that none of them sits at his table unseen. While the player reads what
    /// the level wants there is time enough for them; once he plays, he should not wait long.
    /// </summary>
    async Task DressFirstAsync()
    {
        var first = Sequence.Nodes.TakeWhile(static node => node.TimeToArrive < FirstSeconds);
        var looks = first.Select(static node => node.Trait.ViewType).Distinct();
        var dressing = Task.WhenAll(looks.Select(look => _views.GetValueOrDefault(look)?.Figure?.PrepareAsync() ?? Task.CompletedTask));
        var latest = LongestDressing + (IsPlaying() ? CoreHub.TimeTools.ModelTime : 0);
        await Wait.Until(() => dressing.IsCompleted || _disposables.IsDisposed || IsTooLate());

        bool IsPlaying() => _session.State == SessionState.Play;
        bool IsTooLate() => IsPlaying() && CoreHub.TimeTools.ModelTime >= latest;
    }

    /// <summary>Draws the pictures that the level needs, while the player is in the menu or reads what the level wants.</summary>
    async Task DressAsync()
    {
        Prepare(_session.RestaurantView.SceneObject);
        foreach (var item in _session.Restaurant.ItemsDB)
            foreach (var kind in EnumTools<ItemViewKind>.Values)
                item.LoadView(kind).Forget();
        foreach (var view in (ClientView[])[.. _views.Values])
        {
            Prepare(view.SceneObject);
            if (view.Figure is { } figure)
                await figure.PrepareAsync();
            if (_disposables.IsDisposed)
                return;
            await Wait.NextFrame();
        }
        _viewsDB?.ForgetUnexpected();   // the figures that only the level before needed
        await Wait.Until(static () => !SpriteLibrary.IsBusy);   // with the next visitor of the menu
        SpriteLibrary.Gather();
    }

    /// <summary>Asks for the pictures of an object, and of what is still switched off in it, such as the fire of an oven.</summary>
    static void Prepare(SceneObject shown)
    {
        var parts = shown.GetAllInChildren<SpriteRenderer>(includeInactive: true);
        SpriteLibrary.Ask(parts.Select(static part => part.Sprite).OfType<Sprite>());
        foreach (var source in shown.GetAllInChildren<IHintSource>(includeInactive: true))
            source.PrepareHints();
    }

    public void Restart(ClientSequenceJConfig.DerandomizedSequence sequence)
    {
        ReleaseAll();
        Load(sequence);
        PreloadViewsAsync().Forget();
    }

    [MemberNotNull(nameof(Sequence))]
    void Load(ClientSequenceJConfig.DerandomizedSequence sequence)
    {
        Sequence = sequence;
        _groups.Clear();
        foreach (var group in sequence.Nodes.Where(static node => node.GroupId != null).GroupBy(static node => node.GroupId!))
            _groups.Add(group.Key, new(group.Key, [.. group.Select(static node => node.Id)]));
        _queue.Clear();
        var previous = 0f;
        foreach (var node in sequence.Nodes)
        {
            _queue.Add(new(node, node.TimeToArrive - previous));
            previous = node.TimeToArrive;
        }
        _blockers.Clear();
        _next = 0;
        _isStarted = false;
        _isAsked = false;
        ClientsLeftToSpawn = _queue.Count;
        SpawnedClients = 0;
    }

    public void FixedTick(double seconds)
    {
        if (!IsReady || !_session.RestaurantView.IsAlive())
            return;   // there is nowhere to come to while another restaurant is being opened
        var isFrozen = _session.GameplayEffects.IsActive(FreezeKind.Freeze);
        if (isFrozen)
            seconds = 0;
        GuestTime += seconds;
        Spawn(seconds, isForced: false);
        if (_isAsked)
            ForceSpawn();
        if (!isFrozen)
            for (var i = 0; i < _clients.Count; i++)
                Process(_clients[i]);
        foreach (var client in _clients)
            client.FixedTick(seconds);
    }

    /// <summary>Lets all guests slow down and go on again softly when time stands still for them.</summary>
    public void FrameTick(float unscaledSeconds)
    {
        var goal = _session.GameplayEffects.IsActive(FreezeKind.Freeze) ? 1 : 0;
        if (!IsReady || _freezeAmount.Value == goal)
            return;
        _freezeAmount.Set(Smoothing.Follow(_freezeAmount.Value, goal, ref _freezeVelocity, FreezeSeconds, unscaledSeconds));
        foreach (var client in _clients)
            client.SetTimeScale(1 - _freezeAmount.Value);
    }

    /// <summary>Makes the next guest come now, or as soon as anybody can.</summary>
    public void ForceSpawn()
    {
        _isAsked = !IsReady || _session.State == SessionState.Undefined;
        if (!_isAsked)
            Spawn(0, isForced: true);
    }

    /// <summary>
    /// Lets those guests come whose time has come. Only the next one counts down, so that a guest who is held up holds up all others.
    /// Behind the menu only those come who are there from the start.
    /// </summary>
    void Spawn(double seconds, bool isForced)
    {
        if (_session.State == SessionState.Undefined || (_session.State == SessionState.Hold && _isStarted))
            return;
        _isStarted = true;
        if (_session.State == SessionState.Hold)
            seconds = 0;   // the first step may come late, and their time begins with the level
        if (_next >= _queue.Count)
        {
            ClientsLeftToSpawn = 0;
            return;
        }
        var delay = isForced ? 0 : Math.Max(0, _queue[_next].Delay - seconds);
        _queue[_next] = _queue[_next] with { Delay = delay };
        if (!isForced && (delay > 0 || IsSpawnBlocked() || !_session.GameFeatures.IsEnabled(GameFeature.ClientsAutoSpawn)))
            return;
        while (_next < _queue.Count && _queue[_next].Delay <= 0)
        {
            var node = _queue[_next].Node;
            _next++;
            Spawn(node);
        }
    }

    bool IsSpawnBlocked()
    {
        foreach (var client in _blockers)
            if (client.IsAlive() && client.IsBlockingLevelFinish.Value)
                return true;
        return false;
    }

    void Spawn(Node node)
    {
        var room = _session.RestaurantView;
        var level = _session.LevelConfig!.Number;
        var figure = FindView(node.Trait.ViewType);
        if (figure?.Spawn<ClientView>(room.ClientsSpawnPosition, Quaternion.Identity, room.Transform, activated: true) is not { } view)
        {
            Log.Error($"Level {level}: guest {_next} cannot come, for there is no figure at all.");
            ClientsLeftToSpawn--;
            return;
        }
        view.SceneObject.Name = $"Client {_next}";
        var client = view.SceneObject.Add<Client>();
        view.OnAfterSpawnScreenReached += () =>
        {
            if (_clients.Contains(client))   // a guest who was sent away for another plan does not count in that one
                ClientsLeftToSpawn = Math.Max(0, ClientsLeftToSpawn - 1);
        };
        var wishes = _session.Restaurant.WishListBuilder.BuildWishList(node, level, _session.Restaurant, _session.Formulas);
        client.Initialize(view, node.Id, wishes, node.GroupId == null ? null : _groups[node.GroupId], _session);
        client.ApplyFreezeEffect(_freezeAmount);
        if ((node.Flags & NodeFlags.Extra) != 0)
            room.PlayExtraClientParticle();
        if ((node.Flags & NodeFlags.BlockOtherSpawns) != 0)
            _blockers.Add(client);
        Add(client);
    }

    /// <summary>
    /// Finds the figure for a look. While a guest who looks like that is here, or when nobody has drawn it, somebody else of the level
    /// comes who is not here, first of all one of the same kind.
    /// </summary>
    ClientView? FindView(ClientViewType look)
    {
        var drawn = _expected.FindAll(other => _views.ContainsKey(other.Type));
        var kind = drawn.Find(other => other.Type == look)?.Kind;
        if (kind == null && drawn.Count > 0)
            Log.Warning($"Level {_session.LevelConfig!.Number}: guest {_next} should look like {look}, whom nobody has drawn.");
        var chosen = drawn.MinBy(other => (IsHere(other), other.Type != look, other.Kind != kind));
        return chosen == null ? null : _views[chosen.Type];

        bool IsHere(ClientViewConfig other) => _clients.Exists(guest => guest.View.Figure == _views[other.Type].Figure);
    }

    /// <summary>Counts a guest who has appeared among those who are here, and tells everybody.</summary>
    public void Add(Client client)
    {
        SpawnedClients++;
        _clients.Add(client);
        client.OnDestroyed.AddListener(() => { _clients.Remove(client); });
        _session.Events.OnClientSpawned.Invoke(new(client));
    }

    /// <summary>Lets more guests like those of the level come before all others.</summary>
    void InviteMore(int count)
    {
        if (_queue.Count == 0)
            return;
        var first = Math.Min(_next, _queue.Count - 1);
        _queue[first] = _queue[first] with { Delay = 0 };
        for (var i = 0; i < count; i++)
        {
            var guest = RandomTools.RandomItem(_queue).Node.Clone();
            guest.GroupId = null;
            guest.Flags = (guest.Flags & ~NodeFlags.HotStart) | NodeFlags.Extra;
            _queue.Insert(_next + i, new(guest, SecondsBetweenExtraClients));
        }
        ClientsLeftToSpawn += count;
    }

    /// <summary>True while a guest is still to come, or here and not yet on his way out.</summary>
    public bool HasClients()
    {
        foreach (var client in _clients)
            if (client.IsBlockingLevelFinish.Value)
                return true;
        return ClientsLeftToSpawn > 0;
    }

    /// <summary>True while the player can still do something for a guest who is here or to come.</summary>
    public bool HasClientsToServe()
    {
        foreach (var client in _clients)
            if (client.IsBlockingLevelFinish.Value && client.CanBeServed)
                return true;
        return ClientsLeftToSpawn > 0;
    }

    /// <summary>Lets all guests fade out at once.</summary>
    public void ReleaseAll()
    {
        foreach (var client in _clients.ToArray())
        {
            client.SetTimeScale(1);
            client.Release();
            client.Dispose();
        }
        _clients.Clear();
    }

    public bool TryGetClient(string id, [NotNullWhen(true)] out Client? client)
    {
        foreach (var one in _clients)
        {
            if (one.Id != id)
                continue;
            client = one;
            return true;
        }
        client = null;
        return false;
    }

    public bool IsExpected(string id)
    {
        for (var i = _next; i < _queue.Count; i++)
            if (_queue[i].Node.Id == id)
                return true;
        return false;
    }

    public void CopyClientsTo(List<Client> into) => into.AddRange(_clients);

    public void Dispose()
    {
        ReleaseAll();
        _views.Clear();
        foreach (var look in _expected)
            look.Dismiss();
        _expected.Clear();
        _disposables.Dispose();
    }

    /// <summary>Offers the guest's wish to the stations. A guest without any wish left is removed.</summary>
    void Process(Client client)
    {
        if (!client.CanObtainWishToken)
            return;
        while (client.CurrentWish?.Precondition is { } rules && !Check(client, rules))
            client.SkipWish();
        if (client.HasWish)
            _session.BindCurrentWish(client);
        else
            client.Kill();
    }

    /// <summary>True when the rules hold for the guest and the others of his group who are here.</summary>
    bool Check(Client client, WishRouteTemplates rules)
    {
        var members = client.Group?.MemberIds ?? [];
        using var groups = PooledList<ClientWishGroup>.Rent(members.Count + 1);
        groups.Add(new(client.Wishes, client.CurrentWishIndex));
        for (var i = 0; i < members.Count; i++)
            if (members[i] != client.Id && TryGetClient(members[i], out var member))
                groups.Add(new(member.Wishes, member.CurrentWishIndex));
        return rules.Check(groups);
    }
}
