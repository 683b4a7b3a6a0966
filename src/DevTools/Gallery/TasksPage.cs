using System.Collections;
using Binding;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: a list of different rows. Tasks make progress by themselves; those that are done give their reward and go.</summary>
public sealed class TasksPage : BaseBindingBehaviourTarget
{
    enum Kind { Task, Heading }

    sealed class Row : BaseListElementData
    {
        readonly EnumProperty<Kind> _kind = new();
        readonly StringProperty _title = new();
        readonly StringProperty _icon = new();
        readonly FloatProperty _progress = new();
        readonly IntProperty _reward = new();
        readonly BoolProperty _isDone = new();

        public Row() { }

        public Row(string heading)
        {
            _kind.Value = Kind.Heading;
            _title.Value = heading;
        }

        public Row(string title, string icon, int reward, float progress = 0)
        {
            _title.Value = title;
            _icon.Value = icon;
            _reward.Value = reward;
            Advance(progress);
        }

        public int Reward => _reward.Value;

        public bool IsDone => _isDone.Value;

        public void Advance(float part)
        {
            _progress.Value = Math.Min(1, _progress.Value + part);
            _isDone.Value = _progress.Value >= 1;
        }
    }

    readonly ListProperty<Row> _tasks = new();
    readonly IntProperty _coins = new(340);

    protected override void OnWake()
    {
        _tasks.Value =
        [
            new("Kitchen"),
            new("Bake 20 waffles", "waffle-2", 50, 0.8f),
            new("Serve 10 hot coffees", "coffee-1", 30, 1),
            new("Guests"),
            new("Make 15 guests smile", "icon-smile", 80, 0.4f),
            new("Let nobody leave angry", "icon-angry", 120, 0.1f),
            new("Earn 500 coins in a day", "icon-coins", 60, 0.6f),
        ];
        _tasks.OnClick += row => Take((Row)row!);
    }

    protected override void OnStart() => Run(Work());

    void Take(Row task)
    {
        if (!task.IsDone || !_tasks.Remove(task))
            return;
        _coins.Value += task.Reward;
        Run(Offer());
    }

    IEnumerator Offer()
    {
        yield return Pause.Seconds(1);
        _tasks.Insert(1, new("Squeeze 12 juices", "juice-3", 40));
    }

    IEnumerator Work()
    {
        while (true)
        {
            yield return Pause.Seconds(0.7);
            foreach (var row in _tasks.FindAll(static row => !row.IsDone))
                row.Advance(0.05f);
        }
    }
}
