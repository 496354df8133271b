-- What only servers ask.

-- SelectNewPlayerItems -> item_id int, value int
select item_id, value from new_player_prototypes order by rowid;

-- SelectNewbieSteps -> order int, keyName text
select "order", keyName from newbie_step_prototypes order by "order";

-- SelectAccountDomains -> id int, keyname text
select id, keyname from account_domain_prototypes order by id;

-- SelectSeasons -> id int, begin_time int, end_time int
select id, begin_time, end_time from season_prototypes where id > 0 order by id;
