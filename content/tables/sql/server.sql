-- What only servers ask.

-- SelectNewPlayerItems -> item_id int, value int
select item_id, value from new_player_prototypes order by rowid;

-- SelectNewbieSteps -> order int, keyName text
select "order", keyName from newbie_step_prototypes order by "order";

-- SelectForbiddenWords -> word text
select word from forbidden_word_prototypes order by rowid;

-- SelectCalendar(?='season') -> recurs text
select recurs from calendar_prototypes where keyname = ?;

-- SelectShopGoods -> id int, keyname text, shop_category_id int, item_id int, item_value int, price text, buy_count int, hot_sale int, new int, hide int, duration text, discount text, sale_cycle int, sale_from int, sale_days int, after int
select id, keyname, shop_category_id, item_id, item_value, price, buy_count, hot_sale, new, hide, duration, discount, sale_cycle, sale_from, sale_days, "after"
from shop_good_prototypes order by id;

-- SelectShopGoodRewards -> good_id int, buy_count int, rewards text
select good_id, buy_count, rewards from shop_good_reward_prototypes order by good_id, buy_count;

-- SelectRanks -> level int, name text, required_experience int, rewards text
select level, name, required_experience, rewards from player_rank_prototypes order by level;

-- SelectFeatureExperience -> keyname text, required_experience int
select u.keyname, r.required_experience from player_rank_unlock_prototypes u join player_rank_prototypes r on r.id = u.rank_id;

-- SelectDailyRewards -> id int, rewards text
select id, rewards from daily_reward_prototypes order by id;

-- SelectAchievementKeys -> id int, keyname text
select id, keyname from achievement_prototypes order by id;

-- SelectTaskRules -> id int, category int, minrank int, condition_type int, condition_val int, reset_type text, after int, season_pass int
select id, category, minrank, condition_type, condition_val, reset_type, "after", season_pass from task_prototypes order by id;

-- SelectActivities -> id int, type int, tab_id int, kind text, template text, name text, detail text, picture text, link text, item_id int, target text, value int, begin_time int, duration text, recurs text, grace text
select id, type, tab_id, kind, template, name, detail, picture, link, item_id, target, value, begin_time, duration, recurs, grace from activity_prototypes order by id;

-- SelectActivityLevels -> activity_id int, level int, name text, detail text, target int, value int, goal int, rewards text
select l.activity_id, l.level, case l.name when '' then coalesce(t.i18n_name, '') else l.name end as name,
case l.detail when '' then coalesce(t.i18n_detail, '') else l.detail end as detail,
case l.task_id when 0 then l.target else l.task_id end as target,
coalesce(t.condition_val, l.value) as value, coalesce(t.condition_type, l.goal) as goal, l.rewards
from activity_level_prototypes l left join task_prototypes t on t.id = l.task_id order by l.activity_id, l.level;

-- SelectGiftCodes -> id int, keyname text, group text, rewards text, begin_time int, end_time int
select id, keyname, "group", rewards, begin_time, end_time from gift_code_prototypes order by id;

-- SelectActivityTexts -> key text, language int, text text
select key, language, text from text_prototypes
where key in (select name from activity_prototypes union select detail from activity_prototypes
union select name from activity_level_prototypes union select detail from activity_level_prototypes
union select i18n_name from task_prototypes where category = 4 union select i18n_detail from task_prototypes where category = 4
union select 'event_time_left')
order by key, language;

-- SelectMatchModes -> id int, keyname text, fewest int, most int, wait int, lowest_grade int, destroyer int, cruiser int, battleship int, submarine int, carrier int, reward int
select m.id, m.keyname, r.fewest, r.most, r.wait, r.lowest_grade, r.destroyer, r.cruiser, r.battleship, r.submarine, r.carrier, r.reward
from battle_match_prototypes r join battle_mode_prototypes m on m.id = r.battle_mode_id order by m.id;

-- SelectBattlesOfMode(?=1) -> id int, battle_time int, field_id int, field text
select b.id, b.battle_time, f.id as field_id, f.keyname as field
from battle_prototypes b join battle_field_prototypes f on f.id = b.battle_field_id where b.battle_mode_id = ? order by b.id;

-- SelectBattleStarts(@field=1, @grade=1) -> side int, x int, z int, angle int
select side, x, z, angle from battle_field_start_prototypes where battle_field_id = @field and grade = @grade order by side, slot;

-- SelectBattleRobots -> id int, i18n_name text
select id, i18n_name from battle_robot_prototypes order by id;

-- SelectBeginnerBattles -> fought int, ships int, durability int, damage int, ally_damage int
select fought, ships, durability, damage, ally_damage from battle_beginner_prototypes order by fought;

-- SelectBattleRewards -> grade int, gold int, ship_experience int, experience int, sailor_experience int, crew_gold int
select grade, gold, ship_experience, experience, sailor_experience, crew_gold from battle_reward_prototypes order by grade;
