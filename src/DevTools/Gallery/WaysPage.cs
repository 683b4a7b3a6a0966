using System.Linq;
using Binding;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: the waiter runs on the ways of the café to where the floor is touched, and collects what he runs over.</summary>
public sealed class WaysPage : BaseBindingBehaviourTarget
{
    const int Coins = 7;
    const double Patience = 2.5;   // seconds until he runs by himself
    const float HalfWidth = 0.07f; // of a drawn way, in units

    [Authored] MeshRenderer? _drawnWays = null;

    readonly IntProperty _collected = new();
    readonly BoolProperty _areWaysShown = new(true);
    readonly List<RayHit> _touched = [];
    readonly List<SceneObject> _coins = [];
    NavigationGraph _ways = null!;
    Stroller _waiter = null!;
    double _touchedAt;

    protected override void OnWake() => _areWaysShown.Subscribe(shown => _drawnWays!.Enabled = shown);

    protected override void OnStart()
    {
        _ways = Assets.Load<NavigationGraph>("worlds/cafe-ways")!;
        NavigationGraph.Current = _ways;
        DrawWays();
        var waiter = Assets.Template("templates/people/waiter")!.Copy(_ways.Points[0], Quaternion.Identity, Transform);
        _waiter = waiter.Add<Stroller>();
        waiter.Add<KinematicBody>();
        waiter.Add<CircleCollider>().Entered += Collect;
        for (var i = 0; i < Coins; i++)
            AddCoin();
    }

    protected override void OnUpdate()
    {
        if (Input.WasPressed(PointerButton.Left) && EventSystem.Current?.IsPointerOverInterface() == false)
        {
            var place = Camera.Main!.ScreenToWorld(new(Input.MousePosition, 0));
            Physics.At(new(place.X, place.Y), Physics.AllLayers, _touched);
            // The floor is one large area; what stands on it has areas of its own.
            if (_touched.Exists(static t => t.Collider.Name == "Area"))
                Send(place);
        }
        else if (!_waiter.IsWalking && Time.Now > _touchedAt + Patience)
            _waiter.WalkTo(FindNearestCoin().Transform.Position);
    }

    SceneObject FindNearestCoin() =>
        _coins.MinBy(coin => Vector3.Distance(coin.Transform.Position, _waiter.Transform.Position))!;

    void Send(Vector3 place)
    {
        _touchedAt = Time.Now;
        _waiter.WalkTo(place);
    }

    void AddCoin()
    {
        var free = _ways.Points
            .Where(point => !_coins.Exists(coin => coin.Transform.Position == point))
            .Where(point => Vector3.Distance(point, _waiter.Transform.Position) > 1)
            .ToArray();
        var place = free[Engine.Random.Range(0, free.Length)];
        _coins.Add(Assets.Template("templates/gallery/coin")!.Copy(place, Quaternion.Identity, Transform));
    }

    void Collect(Collider other)
    {
        var coin = other.SceneObject;
        if (!_coins.Remove(coin))
            return;
        _collected.Value += 10;
        var sound = SoundSystem.CreateInstance("event:/Restaurant/CoinsIncome");
        sound.Start();
        sound.Release();
        coin.Transform.MoveTo(coin.Transform.Position + new Vector3(0, 1.6f, 0), 0.5f).SetEase(Ease.OutQuad);
        coin.Transform.ScaleTo(0, 0.5f).SetEase(Ease.InBack).OnComplete(coin.Destroy);
        AddCoin();
    }

    void DrawWays()
    {
        var corners = new List<Vertex>();
        var indices = new List<ushort>();
        foreach (var (a, b) in _ways.Links)
        {
            var (from, to) = (Flat(_ways.Points[a]), Flat(_ways.Points[b]));
            var side = Vector2.Normalize(new(from.Y - to.Y, to.X - from.X)) * HalfWidth;
            AddSquare(from - side, from + side, to + side, to - side);
        }
        foreach (var point in _ways.Points)
        {
            var at = Flat(point);
            var x = new Vector2(HalfWidth * 2.4f, 0);
            var y = new Vector2(0, HalfWidth * 2.4f);
            AddSquare(at - x, at + y, at + x, at - y);
        }
        _drawnWays!.SetMesh([.. corners], [.. indices]);

        void AddSquare(Vector2 a, Vector2 b, Vector2 c, Vector2 d)
        {
            foreach (var i in (ReadOnlySpan<int>)[0, 1, 2, 0, 2, 3])
                indices.Add((ushort)(corners.Count + i));
            foreach (var corner in (ReadOnlySpan<Vector2>)[a, b, c, d])
                corners.Add(new(corner, Color.White));
        }

        static Vector2 Flat(Vector3 v) => new(v.X, v.Y);
    }
}
