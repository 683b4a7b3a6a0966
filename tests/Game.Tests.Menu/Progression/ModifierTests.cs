using Engine;
using Game.Boosts;
using Game.Clients;
using Game.Config;

namespace Game.Tests.Progression;

public sealed class ModifierTests : GameTest
{
    readonly ModifiersContext _modifiers = new SceneObject("Modifiers").Add<ModifiersContext>();

    [Fact]
    public void Modifiers_add_then_multiply_and_an_override_has_the_last_word()
    {
        var told = new List<int>();
        _modifiers.ObserveModifiedParameter(10, ModifierKind.Price).Subscribe(told.Add);
        var twice = new MultiplyModifier(1.5);
        _modifiers.Add(new OverrideModifier(7), ModifierKind.Velocity);
        Assert.True(_modifiers.Add(twice, ModifierKind.Price));
        Assert.False(_modifiers.Add(twice, ModifierKind.Price));
        _modifiers.Add(new AdditiveModifier(2), ModifierKind.Price);
        _modifiers.Add(new OverrideModifier(7), ModifierKind.Price);
        Assert.Equal([10, 15, 18, 7], told);
        _modifiers.Reset();
        Assert.Equal((4, 10), (told.Count, _modifiers.Apply(10, ModifierKind.Price)));
    }

    [Theory]
    [InlineData(5, 2)]
    [InlineData(7, 4)]
    public void Halves_go_to_the_even_number(int price, int half)
    {
        _modifiers.Add(new MultiplyModifier(0.5), ModifierKind.Price);
        Assert.Equal(half, _modifiers.Apply(price, ModifierKind.Price));
    }

    [Fact]
    public void Extra_patience_comes_in_front()
    {
        _modifiers.CandyBonusTime = 3;
        _modifiers.Add(new MultiplyModifier(1.5), ModifierKind.Patience);
        var profile = _modifiers.ApplyOvertime(new(0, 0, 20, 10, 10), ModifierKind.Patience, haveCandy: true);
        Assert.Equal((3, 20, 63), (profile[PatiencePhase.Pink], profile[PatiencePhase.Blue], profile.Total));
    }
}
