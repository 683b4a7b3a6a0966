using System.Collections;
using Engine;

namespace Game.World;

/// <summary>A guest of the lively café, from the door to the door.</summary>
sealed class LivelyGuest : Stroller
{
    const float StageSeconds = 7;   // each of the five stages of patience
    const int Stages = 5;

    LivelyHint? _bubble;
    float _waited;
    bool _hasPlace;

    public LivelyCafe Cafe { get; set; } = null!;

    /// <summary>The name of the figure.</summary>
    public string Look { get; set; } = "";

    /// <summary>Who came along, and lets the other one speak at the desk.</summary>
    public LivelyGuest? Companion { get; set; }

    public bool Leads { get; set; } = true;

    /// <summary>Given by the administrator.</summary>
    public LivelySeat? Seat { get; set; }

    /// <summary>The picture of what the guest waits for; none when it waits for nothing.</summary>
    public string Order { get; private set; } = "";

    public float Waited => _waited;

    public bool HasFinished { get; private set; }

    public bool WantsToPay { get; private set; }

    public bool HasPaid { get; set; }

    /// <summary>Got at the desk what it came for, and is about to go.</summary>
    public bool IsDone => WantsToPay ? HasPaid : Seat != null || HasLostPatience;

    bool HasLostPatience => _waited >= Stages * StageSeconds;

    protected override float TopSpeed => 1.7f;
    protected override float Acceleration => 5;
    protected override float StepLength => 0.56f;
    protected override float StepVolume => 0.3f;

    public void Begin(bool isSeated) => Run(Live(isSeated));

    public void Say(string what, float volume = 0.8f) => Sounds.Play($"event:/Voice/{Look.TrimEnd('1', '2', '3', '4', '5')}/{what}", volume);

    IEnumerator Live(bool isSeated)
    {
        if (isSeated)
        {
            PlaceAt(Seat!.Chair);
            ShowSeated(true);
            yield return Pause.Seconds(Engine.Random.Range(0.1f, 4f));
        }
        else
        {
            yield return ComeIn();
            yield return StandInLine(() => Seat != null || HasLostPatience, "ui/icon-chair");
            if (Seat == null)
            {
                yield return GoAway();
                yield break;
            }
            yield return Pause.Seconds(Leads ? 0.2 : 0.6);
            Cafe.Line.Remove(this);
            yield return Go(Seat!.Target);
            yield return SitDown();
        }
        yield return Dine();
        yield return StandUp();
        if (Leads)
        {
            WantsToPay = true;
            yield return StandInLine(() => HasPaid, "ui/icon-pay");
            Animator.SetTrigger("CheckoutEvent");
            Say("Happy");
            yield return Pause.Seconds(0.9);
            Cafe.Line.Remove(this);
        }
        yield return Leave();
    }

    IEnumerator ComeIn()
    {
        PlaceAt(Cafe.Door);
        Animator.SetInteger("Mood", 1);
        if (Leads)
            Sounds.Play("event:/Restaurant/GuestArrives");
        yield return Fade(0, 1);
        Animator.SetInteger("Mood", 0);
    }

    IEnumerator StandInLine(Func<bool> isOver, string icon)
    {
        Cafe.Line.Add(this);
        (_waited, _hasPlace) = (0, false);
        var place = -1;
        while (!isOver())
        {
            var now = Cafe.Line.IndexOf(this);
            if (now != place)
            {
                WalkTo(Cafe.PlaceInLine(place = now));
                HideBubble();
            }
            SetMoving(IsWalking);
            if (!IsWalking && !_hasPlace)
            {
                _hasPlace = true;
                if (place == 0)
                    Say("Greet");
            }
            if (!IsWalking)
            {
                Face(true);
                if (Leads && _bubble == null)
                    ShowBubble(icon, isSmall: place > 0);
            }
            Wait();
            yield return null;
        }
        HideBubble();
    }

    /// <summary>Stands at the desk and can be served.</summary>
    public bool IsAtPlace => _hasPlace && !IsWalking;

    IEnumerator Dine()
    {
        var dirt = "";
        for (var course = 0; course < 2; course++)
        {
            Animator.SetBool("HasOrder", false);
            yield return Pause.Seconds(Engine.Random.Range(2f, 3.5f));
            var drinks = course == 1 || Engine.Random.Value < 0.35f;
            Animator.SetBool("HasOrder", true);
            Order = drinks ? LivelyCafe.Coffee : LivelyCafe.Waffle;
            _waited = 0;
            ShowBubble(Order, isSmall: false);
            while (Order != "")
            {
                Wait();
                yield return null;
            }
            HideBubble();
            yield return Eat(drinks);
            dirt = dirt == "" ? drinks ? "drink" : "food" : "food-drink";
            if (drinks || Engine.Random.Value < 0.5f)
                break;
        }
        HasFinished = true;
        while (!Seat!.Table.HaveAllFinished)
            yield return null;
        Seat.Table.Soil(dirt);
    }

    /// <summary>The waiter has put the order on the table.</summary>
    public void Serve()
    {
        Seat!.PutDown(SpriteLibrary.Find(Order));
        Cafe.Hints.ShowIncome(Seat.Table.MoneyPoint, (Order == LivelyCafe.Waffle ? 30 : 20) + 5 * Math.Max(0, 3 - (int)(_waited / StageSeconds)));
        Order = "";
    }

    IEnumerator Eat(bool drinks)
    {
        Animator.SetBool("HasFood", true);
        Animator.SetTrigger("OrderReceivedEvent");
        Assets.Template("templates/fx/hearts")!.Copy(Transform.Position + new Vector3(0, 2, -0.5f), Quaternion.Identity, Cafe.Transform).Add<Passing>();
        Say("Happy");
        var dish = Seat!.Dish.Sprite!.Name;
        yield return Pause.Seconds(1.3);
        Animator.SetInteger("Interaction", drinks ? 3 : 1);
        yield return Pause.Seconds(0.2);   // until the hand is on the table
        Hold(drinks ? "drink-near" : "food-near", SpriteLibrary.Find(dish + (drinks ? "-sip" : "-bite")));
        if (drinks)
            Seat.Dish.Sprite = null;
        yield return Pause.Seconds(4.6);
        if (!drinks)
            Seat.Dish.Sprite = SpriteLibrary.Find(dish + "-used");
        Say("Eat", 0.6f);
        yield return Pause.Seconds(Engine.Random.Range(4.8f, 9.6f));
        Animator.SetInteger("Interaction", 0);
        Animator.SetBool("HasFood", false);
        Hold(drinks ? "drink-near" : "food-near", null);
        Seat.ClearAway();
    }

    IEnumerator SitDown()
    {
        Face(Seat!.FacesRight);
        yield return Pause.Seconds(0.12);
        Transform.MoveTo(Seat.Chair, 0.2f).SetEase(Ease.InOutSine);
        ShowSeated(true);
        Seat.Table.SitDown();
        yield return Pause.Seconds(0.4);
    }

    IEnumerator StandUp()
    {
        Animator.SetTrigger("BeginStandUp");
        yield return Pause.Seconds(0.3);
        ShowSeated(false);
        var (seat, target) = (Seat!, Seat!.Target);
        Transform.MoveTo(target, 0.2f).SetEase(Ease.InOutSine);
        yield return Pause.Seconds(0.3);
        PlaceAt(target);
        seat.Guest = null;
    }

    IEnumerator GoAway()
    {
        Cafe.Line.Remove(this);
        Animator.SetTrigger("ReceptionFailEvent");
        Say("Sad");
        yield return Leave(mood: -1);
    }

    IEnumerator Leave(int mood = 1)
    {
        Animator.SetInteger("Mood", mood);
        yield return Go(Cafe.Door);
        yield return Fade(1, 0);
        Cafe.Guests.Remove(this);
        SceneObject.Destroy();
    }

    IEnumerator Go(Vector3 goal)
    {
        WalkTo(goal);
        SetMoving(true);
        while (IsWalking)
            yield return null;
        SetMoving(false);
    }

    IEnumerator Fade(float from, float to)
    {
        for (var phase = 0f; phase < 1; phase += Time.Delta / 0.35f)
        {
            Body.Color = Color.White.WithAlpha(from + (to - from) * phase);
            yield return null;
        }
        Body.Color = Color.White.WithAlpha(to);
    }

    void ShowSeated(bool isSeated)
    {
        if (isSeated)
            Face(Seat!.FacesRight);
        Animator.SetBool("IsSitting", isSeated);
        Animator.SetBool("IsAtTable", isSeated);
    }

    void SetMoving(bool moves) => Animator.SetBool("IsMoving", moves);

    void Wait()
    {
        if (_hasPlace || Seat != null)
            _waited += Time.Delta;
        if (_bubble == null)
            return;
        var stage = Math.Min((int)(_waited / StageSeconds), Stages - 1);
        _bubble.ShowPatience(stage, Math.Max(0, 1 - (_waited - stage * StageSeconds) / StageSeconds));
        Animator.SetInteger("Timer", stage - 2);
    }

    void ShowBubble(string icon, bool isSmall)
    {
        _bubble = Cafe.Hints.ShowWish(Transform.Find("BubblePoint")!, SpriteLibrary.Find(icon), isSmall);
        Animator.SetBool("HasTimer", true);
    }

    void HideBubble()
    {
        if (_bubble == null)
            return;
        _bubble.Hide();
        _bubble = null;
        Animator.SetBool("HasTimer", false);
    }
}
