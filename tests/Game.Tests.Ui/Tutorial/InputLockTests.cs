using Engine;
using Game.Level;

namespace Game.Tests.Tutorial;

public sealed class InputLockTests : GameTest
{
    readonly SceneObject _room, _table, _plate;

    public InputLockTests()
    {
        _room = new("Room");
        _table = new("Table", _room.Transform);
        _plate = new("Plate", _table.Transform);
    }

    string Reachable() => string.Join(' ', Array.ConvertAll(Array.FindAll([_room, _table, _plate], InputLockFilter.IsAllowed), static o => o.Name));

    [Fact]
    public void The_nearest_object_of_which_something_is_said_decides()
    {
        Assert.Equal("Room Table Plate", Reachable());
        var blocked = InputLockFilter.Block(_table);
        Assert.Equal("Room", Reachable());
        InputLockFilter.Allow(_plate);
        Assert.Equal("Plate", Reachable());
        blocked.Dispose();
        InputLockFilter.Disallow(_plate);
        Assert.Equal("Room Table Plate", Reachable());
    }

    [Fact]
    public void A_full_lock_leaves_what_is_allowed()
    {
        var (first, second) = (InputLockFilter.LockAll(), InputLockFilter.LockAll());
        Assert.Equal("", Reachable());
        InputLockFilter.AddAlwaysAllowed(_plate);
        first.Dispose();
        Assert.Equal("Plate", Reachable());
        InputLockFilter.Reset();
        second.Dispose();
        Assert.False(InputLockFilter.IsActive);
        InputLockFilter.LockAll();
        Assert.True(InputLockFilter.IsLocked);
    }
}
