-- The game's own captains, whom only servers sign on.

-- SelectComputerCaptains -> id int, name text, nation text, rank int, ship_id int, escort_id int, fleet_name text, fleet_badge int
select c.id, c.name, n.code2b as nation, c.rank, c.ship_id, c.escort_id, coalesce(f.name, '') as fleet_name, coalesce(f.badge_id, 0) as fleet_badge
from computer_captain_prototypes c join nation_prototypes n on n.id = c.nation_id left join computer_fleet_prototypes f on f.id = c.fleet_id order by c.id;
