using System.Collections;
using System.Linq;
using Engine;

namespace Game.World;

/// <summary>A place at a table of the lively café.</summary>
sealed class LivelySeat(LivelyTable table, Transform place)
{
    public LivelyTable Table { get; } = table;
    public Vector3 Target { get; } = place.Find("Target")!.Position;
    public Vector3 Chair { get; } = place.Find("Chair")!.Position;
    public bool FacesRight { get; } = place.LocalScale.X > 0;
    public SpriteRenderer Dish { get; } = place.Find("Item")!.SceneObject.Get<SpriteRenderer>()!;
    public LivelyGuest? Guest { get; set; }

    public void PutDown(Sprite dish)
    {
        var size = Dish.Transform.LocalScale;
        Dish.Sprite = dish;
        Dish.Transform.LocalScale = size * 0.4f;
        Dish.Transform.ScaleTo(size, 0.25f).SetEase(Ease.OutBack);
    }

    public void ClearAway()
    {
        var size = Dish.Transform.LocalScale;
        Dish.Transform.ScaleTo(size * 0.1f, 0.15f).OnComplete(() => (Dish.Sprite, Dish.Transform.LocalScale) = (null, size));
    }
}

/// <summary>A table of the lively café: who sits there, and whether it must be cleaned.</summary>
sealed class LivelyTable : Behaviour
{
    enum State { Clean = 0, Dirty = 1, Cleaning = 3 }

    Animator _animator = null!;
    State _state;

    public LivelySeat[] Seats { get; private set; } = [];

    public bool IsDirty => _state == State.Dirty;

    /// <summary>Nobody sits there or is on the way.</summary>
    public bool IsEmpty => Seats.All(s => s.Guest == null);

    /// <summary>Those who came together leave together.</summary>
    public bool HaveAllFinished => Seats.All(s => s.Guest is null or { HasFinished: true });

    public bool IsFree => _state == State.Clean && IsEmpty;

    public Vector3 ServicePoint => Transform.Find("Parts/WaiterPoint")!.Position;

    /// <summary>Over the table, where no face is.</summary>
    public Vector3 MoneyPoint => Transform.Position + new Vector3(Seats.Length == 1 ? 0.45f : 0, 1.2f, 0);

    public Vector3 CleaningPoint => Transform.Find("Parts/CleaningPoint")!.Position;

    protected override void OnEnable()
    {
        _animator = SceneObject.Get<Animator>()!;
        Seats = [.. new[] { "Seat1", "Seat2" }.Select(name => Transform.Find(name)).OfType<Transform>().Select(t => new LivelySeat(this, t))];
        if (Transform.Find("Flower") is { } flower)
            flower.SceneObject.Get<SpriteRenderer>()!.Sprite = SpriteLibrary.Find($"cafe/vase-{Engine.Random.Range(1, 4)}");
    }

    public void SitDown() => _animator.SetTrigger("SitEvent");

    /// <summary>What guests leave: crumbs of food, spilt drinks, or both.</summary>
    public void Soil(string skin)
    {
        if (IsDirty)
            return;
        SceneObject.Find("Parts/Dirt")!.Get<FigureRenderer>()!.InitialSkin = skin;
        Play("BecameDirty");
        Become(State.Dirty);
    }

    public IEnumerator Clean()
    {
        Become(State.Cleaning);
        var whirl = SceneObject.Find("Parts/Cleaning")!;
        whirl.SetActive(true);
        whirl.Get<Animator>()!.SetTrigger("Show");
        var sound = SoundSystem.CreateInstance("event:/Equipment/TableCleaning");
        sound.Start();
        yield return Pause.Seconds(0.6);
        Play("Wipe");
        yield return Pause.Seconds(0.6);
        sound.SetParameter("Stop", 1);
        sound.Release();
        whirl.Get<Animator>()!.SetTrigger("Hide");
        Play("Cleaned");
        Become(State.Clean);
        yield return Pause.Seconds(0.3);
        whirl.SetActive(false);
    }

    void Become(State state) => _animator.SetInteger("TableState", (int)(_state = state));

    void Play(string effect) => SceneObject.Find("Parts/" + effect)!.GetInChildren<ParticleSystem>()!.Play();
}
