-- The game's own captains, whom only servers sign on.

-- SelectComputerCaptains -> id int, name text, nation text, rank int, ship_id int, escort_id int
select c.id, c.name, n.code2b as nation, c.rank, c.ship_id, c.escort_id
from computer_captain_prototypes c join nation_prototypes n on n.id = c.nation_id order by c.id;
