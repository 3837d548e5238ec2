using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>The power of line-ups without equipment, because new members take over the gear of those they replace.</summary>
/// <param name="level">Compares all fighters as if they had at least this level. Null leaves them on their own.</param>
sealed class BarePower(GameHost game, int? level = null)
{
    /// <summary>Power added for each step in rarity, because rarer fighters can wear more.</summary>
    const int WorthOfRarity = 120;

    /// <summary>Power added for an ultimate, which <see cref="Power"/> doesn't count.</summary>
    const int WorthOfUltimate = 200;

    /// <summary>The fighters without equipment, by their ids.</summary>
    Dictionary<int, Fighter> _bare = [];

    /// <summary>What each fighter adds to a team. Without equipment, this only depends on the team's element bonuses, so it is calculated once for thousands of line-ups.</summary>
    Dictionary<(int Fighter, int Level, string? Element, string Bonuses), int> _shares = [];

    /// <summary>The same comparison, but with one fighter trained to a level.</summary>
    public BarePower With(Fighter fighter, int trained) => new(game, level) { _bare = new(_bare) { [fighter.fighter_id] = Undress(fighter, trained) }, _shares = _shares };

    public int Of(params IEnumerable<Fighter?> lineUp)
    {
        List<Fighter> team = [.. lineUp.OfType<Fighter>().Select(Bare)];
        var elements = MasterElementData.GetTeamElement(team);
        var bonuses = string.Join(' ', MasterElementData.GetElementBonusDescription(elements).Select(static bonus => bonus.bonusElement));
        return team.Sum(FindShare) - Power.LossOf(team);

        int FindShare(Fighter member)
        {
            var key = (member.fighter_id, member.level, member.element, bonuses);
            return _shares.TryGetValue(key, out var share) ? share : _shares[key] = ShareOf(member, elements);
        }
    }

    int ShareOf(Fighter bare, List<string> elements)
    {
        var (settings, now) = (game.Session.consul ?? new(), ReadyFighter.Team(game, [bare])[0]);
        now.SetData(now.characterData, elements);
        return Power.ShareOf(now, bare, game.Content, settings) + ExtraOf(bare, settings);
    }

    /// <summary>The power of a team for callers without a running game.</summary>
    /// <param name="bare">The members, without equipment.</param>
    public static int Of(IReadOnlyCollection<Fighter> bare, GameContent content, Consul settings) => Power.Of(bare, content, settings) + bare.Sum(member => ExtraOf(member, settings));

    static int ExtraOf(Fighter member, Consul settings) => WorthOfRarity * member.rarity_id + (member.level >= settings.UltimateLevel ? WorthOfUltimate : 0);

    public Fighter Bare(Fighter fighter) => _bare.TryGetValue(fighter.fighter_id, out var bare) ? bare : _bare[fighter.fighter_id] = Undress(fighter, level ?? fighter.level);

    Fighter Undress(Fighter fighter, int trained)
    {
        var bare = CatchUp.Foresee(game, fighter, Math.Max(fighter.level, trained));
        bare.equipments = [];
        return bare;
    }

    /// <summary>The team with a new fighter in place of a member. The others change places if more of their skills work then.</summary>
    public Fighter?[] Replace(Fighter?[] team, Fighter? leaver, Fighter newcomer) => TrainedSkills.Arrange(game, Array.ConvertAll(team, member => member == leaver ? newcomer : member));
}
