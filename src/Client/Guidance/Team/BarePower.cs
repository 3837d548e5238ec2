using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>The power of line-ups without their equipment, because that is handed over.</summary>
/// <param name="level">The level on which everybody is compared. Null compares them as they are.</param>
sealed class BarePower(GameHost game, int? level = null)
{
    /// <summary>What each step in rarity is worth besides: rarer fighters can wear more.</summary>
    const int WorthOfRarity = 120;

    /// <summary>The same for an ultimate, which the power doesn't count.</summary>
    const int WorthOfUltimate = 200;

    /// <summary>The fighters as they are compared, by their ids.</summary>
    Dictionary<int, Fighter> _bare = [];

    /// <summary>What fighters add to a team. Without equipment, that only depends on the element bonuses there, so it is found once for thousands of line-ups.</summary>
    Dictionary<(int Fighter, int Level, string? Element, string Bonuses), int> _shares = [];

    /// <summary>The same with a fighter as it would be on a level.</summary>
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

    /// <summary>The same for callers without a running game.</summary>
    /// <param name="bare">The members, without equipment.</param>
    public static int Of(IReadOnlyCollection<Fighter> bare, GameContent content, Consul settings) => Power.Of(bare, content, settings) + bare.Sum(member => ExtraOf(member, settings));

    static int ExtraOf(Fighter member, Consul settings) => WorthOfRarity * member.rarity_id + (member.level >= settings.UltimateLevel ? WorthOfUltimate : 0);

    /// <summary>The fighter as it is compared.</summary>
    public Fighter Bare(Fighter fighter) => _bare.TryGetValue(fighter.fighter_id, out var bare) ? bare : _bare[fighter.fighter_id] = Undress(fighter, level ?? fighter.level);

    Fighter Undress(Fighter fighter, int trained)
    {
        var bare = CatchUp.Foresee(game, fighter, Math.Max(fighter.level, trained));
        bare.equipments = [];
        return bare;
    }

    /// <summary>The team with somebody else in place of a member. The others change places where that is better for all.</summary>
    public Fighter?[] Replace(Fighter?[] team, Fighter? leaver, Fighter comer) => TrainedSkills.Arrange(game, Array.ConvertAll(team, member => member == leaver ? comer : member));
}
