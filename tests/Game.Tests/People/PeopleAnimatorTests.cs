using Engine;

namespace Game.Tests;

/// <summary>Plays the animators of guests and staff the way their code drives them.</summary>
public sealed class PeopleAnimatorTests : IDisposable
{
    const int Face = 0, Body = 1, Hands = 2, Waiting = 3;

    readonly List<string> _errors = [];

    public PeopleAnimatorTests()
    {
        GameLoop.Reset();
        Log.Written += line =>
        {
            if (line.Kind is LogKind.Error or LogKind.Exception)
                _errors.Add(line.Text);
        };
    }

    public void Dispose() => GameLoop.Reset();

    static Animator Make(string figure, string controller)
    {
        var person = new SceneObject(figure);
        person.Add<FigureRenderer>().Data = Assets.Find<FigureData>("skeletons/" + figure);
        var animator = person.Add<Animator>();
        animator.Controller = Assets.Find<AnimatorController>("animators/" + controller);
        animator.Step(0);
        return animator;
    }

    static void Expect(Animator animator, int layer, string state)
    {
        // Long enough for every mix, too short for a gesture to end.
        for (var i = 0; i < 8; i++)
            animator.Step(0.05f);
        Assert.True(animator.GetCurrentState(layer).IsName(state), $"not {state} on layer {layer}");
    }

    [Theory]
    [InlineData("Girl1"), InlineData("Girl2"), InlineData("Girl3"), InlineData("Girl4"), InlineData("Girl5")]
    [InlineData("Man1"), InlineData("Man2"), InlineData("Man3"), InlineData("Man4"), InlineData("Man5")]
    [InlineData("OldMan1"), InlineData("OldMan2"), InlineData("Teenager1"), InlineData("Teenager2")]
    public void A_guest_walks_in_orders_waits_eats_pays_and_leaves(string look)
    {
        var guest = Make(look, "guest");
        guest.SetBool("IsMoving", true);
        guest.SetFloat("Velocity", 1.5f);
        guest.SetInteger("Mood", 1);
        Expect(guest, Body, "WalkHappy");

        guest.SetBool("IsMoving", false);
        guest.SetBool("IsSitting", true);
        guest.SetBool("IsAtTable", true);
        Expect(guest, Body, "Sit");
        Expect(guest, Hands, "ReadMenu");

        guest.SetBool("HasOrder", true);
        guest.SetBool("HasTimer", true);
        guest.SetInteger("Timer", -2);
        Expect(guest, Hands, "Free");
        Expect(guest, Face, "Happy");
        guest.SetInteger("Timer", 1);
        Expect(guest, Hands, "LeanOnHand");
        guest.SetInteger("Timer", 2);
        Expect(guest, Hands, "DrumFingers");
        Expect(guest, Face, "Angry");

        guest.SetBool("HasOrder", false);
        guest.SetBool("HasTimer", false);
        guest.SetBool("HasFood", true);
        guest.SetInteger("Interaction", 1);
        guest.SetTrigger("OrderReceivedEvent");
        Expect(guest, Hands, "Cheer");
        for (var i = 0; i < 30; i++)
            guest.Step(0.05f);
        Expect(guest, Hands, "KnifeAndFork");

        guest.SetInteger("Interaction", 0);
        guest.SetTrigger("BeginStandUp");
        Expect(guest, Body, "StandUp");
        guest.SetBool("IsSitting", false);
        guest.SetBool("IsAtTable", false);
        guest.SetTrigger("CheckoutEvent");
        Expect(guest, Body, "Stand");
        Expect(guest, Hands, "Pay");
        Assert.Empty(_errors);
    }

    [Fact]
    public void Who_drinks_and_waits_for_more_looks_as_patient_as_he_is()
    {
        var guest = Make("OldMan1", "guest");
        guest.SetBool("IsSitting", true);
        guest.SetInteger("Interaction", 3);
        guest.SetBool("HasTimer", true);
        foreach (var (patience, look) in ((int, string)[])[(0, "Content"), (1, "Bored"), (2, "Angry"), (0, "Content")])
        {
            guest.SetInteger("Timer", patience);
            Expect(guest, Waiting, look);
            Expect(guest, Hands, "Drink");
        }
    }

    [Fact]
    public void The_waiter_carries_two_things_while_he_runs_and_puts_them_down_to_work()
    {
        const int left = 2, right = 3, gesture = 4;
        var waiter = Make("waiter", "waiter");
        waiter.SetInteger("LeftHandState", 1);
        waiter.SetInteger("RightHandState", 2);
        waiter.SetFloat("Velocity", 3);
        Expect(waiter, Body, "Run");
        Expect(waiter, left, "Tray");
        Expect(waiter, right, "Item");

        waiter.SetFloat("Velocity", 0);
        waiter.SetTrigger("InventoryFullEvent");
        Expect(waiter, gesture, "HandsFull");
        Expect(waiter, left, "Tray");

        waiter.SetInteger("LeftHandState", 0);
        waiter.SetInteger("RightHandState", 0);
        waiter.SetInteger("OverrideState", 2);
        Expect(waiter, Body, "Wash");
        Expect(waiter, left, "Free");
        waiter.SetInteger("OverrideState", 10);
        Expect(waiter, Body, "Win");
        waiter.SetInteger("OverrideState", 0);
        Expect(waiter, Body, "Stand");
        Assert.Empty(_errors);
    }

    [Fact]
    public void The_administrator_is_sorry_when_somebody_has_waited_too_long()
    {
        var administrator = Make("administrator", "administrator");
        administrator.SetTrigger("LoseGuest");
        Expect(administrator, Hands, "Regret");
        Assert.Empty(_errors);
    }

    [Theory]
    [InlineData("administrator", "GiveTable", "ReceivePayment", "OverrideState", 11)]
    [InlineData("administrator-decor", "Give Table", "Receive Payment", "Override State", 2)]
    public void The_administrator_shows_tables_takes_money_and_mourns(string controller, string give, string pay, string over, int lost)
    {
        var administrator = Make("administrator", controller);
        administrator.SetTrigger(give);
        Expect(administrator, Hands, "ShowTable");
        administrator.SetTrigger(pay);
        Expect(administrator, Hands, "TakeMoney");
        administrator.SetInteger(over, lost);
        Expect(administrator, Body, "Lose");
        Assert.Empty(_errors);
    }
}
