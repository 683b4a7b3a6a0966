using Engine;
using Game.Ui;

namespace Game.Tests.Tutorial;

public sealed class AdviceTests : StartedGameTest
{
    static CharacterHintContext.Hint Advice(string key) => new(new("UI", key));

    [Fact]
    public void The_latest_advice_counts_and_the_one_before_it_comes_back()
    {
        var advices = Window<CharacterHintContext>();
        var (first, second) = (Advice("Window/PiggyBank/ready_dialog"), Advice("Window/PiggyBank/not_ready_dialog"));
        var shown = new List<CharacterHintContext.Hint?>();
        using var watching = advices.CurrHint.Subscribe(shown.Add);
        var older = advices.ShowHint(first);
        GameLoop.Play(0.5);
        Assert.True(Window<UICharacterHintContext>().IsActivated);
        var newer = advices.ShowHint(second);
        GameLoop.Play(0.5);
        newer.Dispose();
        newer.Dispose();
        GameLoop.Play(0.5);

        // Where one window gives way to another in the same frame, nothing goes in between.
        older.Dispose();
        var next = advices.ShowHint(second);
        GameLoop.Play(0.5);
        next.Dispose();
        GameLoop.Play(1);
        Assert.Equal([null, first, second, first, second, null], shown);
        Assert.False(Window<UICharacterHintContext>().IsActivated);
    }
}
