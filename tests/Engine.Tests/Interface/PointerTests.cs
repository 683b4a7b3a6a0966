namespace Engine.Tests.Interface;

public class PointerTests : InterfaceTest
{
    int _clicks;

    Button AddButton(Rect area, Transform? parent = null)
    {
        var button = Place<Button>(area, parent);
        button.Clicked.Add(() => _clicks++);
        return button;
    }

    [Fact]
    public void A_press_and_a_release_on_a_button_click_it()
    {
        AddButton(new(100, 100, 200, 80));
        Click(new(150, 150));
        Assert.Equal(1, _clicks);
        Click(new(50, 50));
        Assert.Equal(1, _clicks);
        Assert.Empty(Errors);
    }
}
