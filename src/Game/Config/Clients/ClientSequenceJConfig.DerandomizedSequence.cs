using System.Linq;
using Engine;
using Game.Models;
using Game.World;
using Varnholt.Tools;

namespace Game.Config;

public sealed partial class ClientSequenceJConfig
{
    [Flags]
    public enum NodeFlags
    {
        None = 0,

        /// <summary>The guest already sits at a table when the level begins.</summary>
        HotStart = 1,

        /// <summary>The guest comes because the player has used the boost that invites guests.</summary>
        Extra = 2,

        /// <summary>The guest never loses patience.</summary>
        InfinityTimeouts = 4,

        /// <summary>Nobody else comes before this guest leaves.</summary>
        BlockOtherSpawns = 8,
    }

    /// <summary>Decides who comes and when. Guests whose trait does not exist are left out.</summary>
    /// <param name="random">Draws orders and arrivals. Everything else comes from the random numbers that the whole game shares.</param>
    public DerandomizedSequence ConstructDerandomized(
        ClientTraitJDB traits, RestaurantConfig restaurant, LevelId level, System.Random random)
    {
        var sequence = new DerandomizedSequence();
        var elements = GetKnown(traits, level);
        for (var i = 0; i < elements.Count; i++)
        {
            var isHead = i + 1 < elements.Count && elements[i + 1].GroupWithPrevious;
            var trait = traits.GetById(elements[i].TraitId)!.ConstructDerandomized(restaurant, level, random);
            sequence.Nodes.Add(new(elements[i], trait, i > 0 ? sequence.Nodes[i - 1] : null, isHead, random));
        }
        sequence.Nodes.Sort(DerandomizedSequence.Compare);
        KeepDoublesApart(sequence.Nodes, traits);
        return sequence;
    }

    /// <summary>Gives a guest who would look like an earlier one the look of his kind that has not been seen for longest.</summary>
    static void KeepDoublesApart(List<DerandomizedSequence.DerandomizedNode> nodes, ClientTraitJDB traits)
    {
        var lastSeen = new Dictionary<ClientViewType, int>();
        for (var i = 0; i < nodes.Count; i++)
        {
            var trait = nodes[i].Trait;
            if (lastSeen.ContainsKey(trait.ViewType) && traits.GetById(trait.Id)!.Views is { Count: > 0 } looks)
                trait.ViewType = looks.MinBy(look => lastSeen.GetValueOrDefault(look, -1));
            lastSeen[trait.ViewType] = i;
        }
    }

    /// <summary>The guests whose traits exist. When the first one of a group is missing, the next one leads it.</summary>
    List<ClientSequenceElement> GetKnown(ClientTraitJDB traits, LevelId level)
    {
        var known = new List<ClientSequenceElement>(_sequence.Length);
        Vector2Int? arrivalWithoutLeader = null;
        for (var i = 0; i < _sequence.Length; i++)
        {
            var element = _sequence[i];
            if (!element.GroupWithPrevious)
                arrivalWithoutLeader = null;
            if (traits.GetById(element.TraitId) == null)
            {
                Prod.LogWarning($"Level {level}: guest {i + 1} stays away, there is no trait \"{element.TraitId}\".");
                if (!element.GroupWithPrevious)
                    arrivalWithoutLeader = element.TimeToArrive;
                continue;
            }
            if (arrivalWithoutLeader is { } arrival)
                element = element with { GroupWithPrevious = false, TimeToArrive = arrival };
            arrivalWithoutLeader = null;
            known.Add(element);
        }
        return known;
    }

    /// <summary>The guests of one session, in the order in which they come.</summary>
    public sealed class DerandomizedSequence
    {
        public List<DerandomizedNode> Nodes { get; } = [];

        /// <summary>Orders guests by the time of their arrival. Groups come before single guests of the same moment.</summary>
        internal static int Compare(DerandomizedNode a, DerandomizedNode b)
        {
            var order = a.TimeToArrive.CompareTo(b.TimeToArrive);
            if (order == 0)
                order = string.CompareOrdinal(b.GroupId ?? "", a.GroupId ?? "");
            return order != 0 ? order : string.Compare(a.Trait.Id, b.Trait.Id, StringComparison.CurrentCulture);
        }

        /// <summary>A guest of this session: what he is like, when he comes and where he goes.</summary>
        public sealed class DerandomizedNode
        {
            const float Certain = 100;   // percent

            /// <param name="previous">The guest whom the configuration names before this one.</param>
            /// <param name="isFollowed">The next one comes along with this guest.</param>
            internal DerandomizedNode(
                ClientSequenceElement element,
                ClientTraitJConfig.DerandomizedTrait trait,
                DerandomizedNode? previous,
                bool isFollowed,
                System.Random random)
            {
                Trait = trait;
                if (element.GroupWithPrevious && previous != null)
                {
                    GroupId = previous.GroupId;
                    TimeToArrive = previous.TimeToArrive > 0 ? previous.TimeToArrive + GroupSpawnPeriod : 0;
                }
                else
                {
                    GroupId = isFollowed ? NewId() : null;
                    TimeToArrive = RandomTools.RandomFloat(element.TimeToArrive.X, element.TimeToArrive.Y, random);
                }
                if (GroupId == null)
                {
                    OrderPreDish = Roll(element.PreDishChance);
                    UseVending = Roll(element.VendingChance);
                    UsePhotoZone = Roll(element.PhotoChance);
                    UseToilet = Roll(element.ToiletChance);
                    UseBuffet = Roll(element.BuffetChance);
                }
                UseHeater = GroupId != null && GroupId == previous?.GroupId ? previous.UseHeater : Roll(element.HeaterChance);
                if (TimeToArrive <= 0)
                    Flags = NodeFlags.HotStart;
            }

            public string Id { get; private set; } = NewId();

            /// <summary>The group of the guest; null when he comes alone.</summary>
            public string? GroupId { get; set; }

            public ClientTraitJConfig.DerandomizedTrait Trait { get; }

            public NodeFlags Flags { get; set; }

            /// <summary>When the guest comes, in seconds after the beginning of the level.</summary>
            public float TimeToArrive { get; }

            public bool OrderPreDish { get; set; }
            public bool UseVending { get; set; }
            public bool UsePhotoZone { get; set; }
            public bool UseToilet { get; set; }

            /// <summary>True when the guest warms up at the fireplace first. In a group, all do or none.</summary>
            public bool UseHeater { get; set; }

            public bool UseBuffet { get; set; }

            /// <summary>The table of a guest who is there from the start. Without one he takes any that suits.</summary>
            public string? AutoTableId { get; set; }

            /// <summary>Makes another guest who is just like this one.</summary>
            public DerandomizedNode Clone()
            {
                var copy = (DerandomizedNode)MemberwiseClone();
                copy.Id = NewId();
                return copy;
            }

            /// <summary>Makes 32 hexadecimal digits. They decide which of two groups comes first, so the same seed repeats them.</summary>
            static string NewId() => $"{RandomTools.RandomLong(0, ulong.MaxValue):x16}{RandomTools.RandomLong(0, ulong.MaxValue):x16}";

            /// <summary>Draws whether something with this chance happens. A chance of 0 never does.</summary>
            static bool Roll(int chance) => chance > 0 && RandomTools.RandomChance((float)chance, Certain);
        }
    }
}
