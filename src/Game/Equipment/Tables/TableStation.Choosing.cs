using System.Linq;
using Engine;
using Game.Level;
using Game.Models;

namespace Game.Equipment;

// What a tap on a table means: the guests at the desk get it, or the waiter goes there. IsForGuests is the rule.
public sealed partial class TableStation
{
    readonly ReactiveValue<TableChoice> _choice = new(TableChoice.None);

    /// <summary>The guests for whom the player is choosing a table, and the one that he has tapped for them.</summary>
    /// <param name="Guests">Nobody before they are asked at the desk. The player can tap a table for them already.</param>
    /// <param name="Table">They get it as soon as they have been asked and it is clean.</param>
    readonly record struct TableChoice(string[] Guests, TableData? Table)
    {
        public static readonly TableChoice None = new([], null);

        public bool IsAsked => Guests.Length > 0;

        /// <summary>True while the table calls for attention. Once the player has chosen, only his table still does.</summary>
        public bool Offers(TableData table) => IsAsked && table.Seats.Length >= Guests.Length && (Table == null || Table == table);
    }

    protected override bool TryHandleUserAction(UserAction action)
    {
        if (action.Type != UserAction.Tap || !TableRef.TryParse(action.TargetId, _tables, out var place))
            return false;
        if (!place.Table.IsOpen)
            return true;
        if (!IsForGuests(place.Table))
        {
            SendWaiter(place);
            FollowCloth();   // they can have a dirty table as soon as he is sent to wipe it
        }
        if (IsForGuests(place.Table))
            _choice.Value = _choice.Value with { Table = place.Table };
        return true;
    }

    /// <summary>
    /// True when a tap on the table gives it to the guests who are asked at the desk, or to those who will be because the desk was tapped.
    /// They get it at once, or when it is wiped.
    /// </summary>
    bool IsForGuests(TableData table)
    {
        var (guests, chosen) = _choice.Value;
        var count = guests.Length > 0 ? guests.Length : Session.Reception.GuestsToAsk;
        var isOnlyToBeWiped = IsUntidy(table) && chosen != null && chosen != table;   // for the next guests: these have a table
        return count > 0 && table.CanSeatSoon(count) && !isOnlyToBeWiped;
    }

    /// <summary>Lets the player choose a table for a guest at the desk and his friends.</summary>
    void OfferTables(GameEvents.TableRequestArgs request)
    {
        if (_choice.Value.IsAsked)
            _choice.Value = TableChoice.None;
        FollowCloth();
        string[] guests = [request.ClientId, .. (request.GroupIds ?? []).Where(id => id != request.ClientId)];
        if (!HasTableFor(guests.Length))
        {
            Session.Events.OnNoFreeTables.Invoke(new(guests[0], guests));
            return;
        }
        _choice.Value = _choice.Value with { Guests = guests };
        request.Cancellation.Register(() =>
        {
            if (_choice.Value.Guests == guests)
                _choice.Value = TableChoice.None;
        });
    }

    public bool HasTableFor(int guests)
    {
        foreach (var table in _order)
            if (table.CanSeatSoon(guests))
                return true;
        return false;
    }

    /// <summary>
    /// Gives the guests the table that was tapped for them as soon as it is clean, or refuses them when all tables are lost. A table that
    /// was tapped before anybody was asked is forgotten with the tap on the desk.
    /// </summary>
    void FollowChoice()
    {
        if (_choice.Value.Table is { } tapped && !IsForGuests(tapped))
            _choice.Value = _choice.Value with { Table = null };
        var (guests, chosen) = _choice.Value;
        if (guests.Length == 0)
            return;
        if (chosen != null && chosen.CanSeat(guests.Length))
        {
            AssignGroup(guests, chosen);
            _choice.Value = TableChoice.None;
            Session.Events.OnTableSelected.Invoke(new(guests[0], guests, chosen.Id));
        }
        else if (!HasTableFor(guests.Length))
        {
            _choice.Value = TableChoice.None;
            Session.Events.OnNoFreeTables.Invoke(new(guests[0], guests));
        }
    }
}
