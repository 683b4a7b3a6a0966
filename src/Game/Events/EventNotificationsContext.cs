using System.Reactive;
using Engine;
using Game.Background;
using Services.Notifications;
using SVCore;
using Varnholt.Tools.Rx;
using Observable = System.Reactive.Linq.Observable;

namespace Game.Events;

/// <summary>Tells the player in the evening which event is about to end. When there are several, it is the one that ends first.</summary>
public sealed class EventNotificationsContext : BaseDataContext
{
    public enum EventNotificationType
    {
        Unknown = 0,
        Race = 1,
        BattleVictories = 2,
        BattleSmiles = 3,
        CollectableLikes = 4,
        CollectablePlates = 5,
        EndlessTreasureLinear = 6,
        EndlessTreasureSnake = 7,
    }

    [InjectMark] readonly NotificationsContext _notifications = null!;
    [InjectMark] readonly RaceEventModel _race = null!;
    [InjectMark] readonly BattleEventModel _battle = null!;
    [InjectMark] readonly CollectableEventsModel _collectable = null!;
    [InjectMark] readonly EndlessTreasureModel _linearTreasure = null!;
    [InjectMark] readonly EndlessTreasure_SnakeModel _snakeTreasure = null!;

    /// <summary>How long before the end of an event the player hears of it.</summary>
    static readonly TimeSpan _warning = TimeSpan.FromHours(5);

    DateTime _end;
    EventNotificationType _type;

    protected override void OnActivate()
    {
        base.OnActivate();
        Observable.CombineLatest(_race.Season, _battle.Season, _collectable.Season, _linearTreasure.Season, _snakeTreasure.Season,
                static (_, _, _, _, _) => Unit.Default)
            .Subscribe(_ => Plan()).AddTo(OnDeactivateDisposables);
        LocalizationService.LocaleChanged.Subscribe(_ => Plan()).AddTo(OnDeactivateDisposables);
    }

    void Plan()
    {
        _notifications.CancelOfType(NotificationType.EventEnds);
        _end = DateTime.MaxValue;
        Consider(_race.Season.Value, EventNotificationType.Race);
        Consider(_battle.Season.Value, GetBattleType(_battle.SkinType.Value));
        Consider(_collectable.Season.Value, GetCollectableType(_collectable.Season.Value.Config?.EventType));
        Consider(_linearTreasure.Season.Value, EventNotificationType.EndlessTreasureLinear);
        Consider(_snakeTreasure.Season.Value, EventNotificationType.EndlessTreasureSnake);
        if (_end == DateTime.MaxValue)
            return;
        _notifications.Schedule(NotificationRequest.Create(NotificationType.EventEnds, _end - _warning, _end, DefaultSlotType.Evening,
            GetTitle(_type).Localize(), GetBody(_type).Localize()));
    }

    /// <summary>Takes the event when it ends before all that were considered so far.</summary>
    void Consider<T>(in EventSeason<T> season, EventNotificationType type)
    {
        if (!season.IsActive)
            return;
        var end = Calendar.Now + (season.End - season.Clock());   // seasons have a clock of their own
        if (end >= _end - TimeSpan.FromSeconds(1))
            return;
        _end = end;
        _type = type;
    }

    static EventNotificationType GetBattleType(BattleSkinType skin) => skin switch
    {
        BattleSkinType.BattleVictories => EventNotificationType.BattleVictories,
        BattleSkinType.BattleSmiles => EventNotificationType.BattleSmiles,
        _ => EventNotificationType.Unknown,
    };

    static EventNotificationType GetCollectableType(CompetitiveEventKind? kind) => kind switch
    {
        CompetitiveEventKind.Likes => EventNotificationType.CollectableLikes,
        CompetitiveEventKind.Plates => EventNotificationType.CollectablePlates,
        _ => EventNotificationType.Unknown,
    };

    static LocKey GetTitle(EventNotificationType type) => type switch
    {
        EventNotificationType.Race => LocKeys.LocalNotifications.EventEndRaceTitle,
        EventNotificationType.BattleVictories => LocKeys.LocalNotifications.EventEndBattleVictoriesTitle,
        EventNotificationType.BattleSmiles => LocKeys.LocalNotifications.EventEndBattleSmilesTitle,
        EventNotificationType.CollectableLikes => LocKeys.LocalNotifications.EventEndCollectableLikesTitle,
        EventNotificationType.CollectablePlates => LocKeys.LocalNotifications.EventEndCollectablePlatesTitle,
        EventNotificationType.EndlessTreasureLinear => LocKeys.LocalNotifications.EventEndEndlessTreasureLinearTitle,
        EventNotificationType.EndlessTreasureSnake => LocKeys.LocalNotifications.EventEndEndlessTreasureSnakeTitle,
        _ => LocKeys.LocalNotifications.EventEndTitle,
    };

    static LocKey GetBody(EventNotificationType type) => type switch
    {
        EventNotificationType.Race => LocKeys.LocalNotifications.EventEndRaceBody,
        EventNotificationType.BattleVictories => LocKeys.LocalNotifications.EventEndBattleVictoriesBody,
        EventNotificationType.BattleSmiles => LocKeys.LocalNotifications.EventEndBattleSmilesBody,
        EventNotificationType.CollectableLikes => LocKeys.LocalNotifications.EventEndCollectableLikesBody,
        EventNotificationType.CollectablePlates => LocKeys.LocalNotifications.EventEndCollectablePlatesBody,
        EventNotificationType.EndlessTreasureLinear => LocKeys.LocalNotifications.EventEndEndlessTreasureLinearBody,
        EventNotificationType.EndlessTreasureSnake => LocKeys.LocalNotifications.EventEndEndlessTreasureSnakeBody,
        _ => LocKeys.LocalNotifications.EventEndBody,
    };
}
