-- Seasons, rank lists, season pass and sprint races.

-- Seasons never end, so their rows serve in turn.
-- SelectRankPrototypes(?=1) -> i18n_name text, i18n_detail text, pic text, day_open_periods text
with asked(season) as (select ?)
select i18n_name, i18n_detail, pic, day_open_periods from season_prototypes, asked
where id = case when season < 1 then 0 else (season - 1) % (select max(id) from season_prototypes) + 1 end;

-- Every season has the same levels.
-- SelectAllMeritlevelBySeason(?=0) -> level int, name text, i18n_name text, required_merit int, min_ship_level int, max_ship_level int, level_protect int, rewards text, show_rewards text, summarize_rewards text
select level, name, i18n_name, required_merit, min_ship_level, max_ship_level, level_protect, rewards, show_rewards, summarize_rewards
from merit_level_prototypes where ? >= 0 order by level;

-- SelectNewRankRewards -> RankListId int, Rank int, Rewards text
select rank_list_id as RankListId, rank as Rank, rewards as Rewards from rank_list_reward_prototypes order by rank_list_id, rank;

-- SelectRankListCategory -> Id int, Name text, Order int, Show int, Tips text
select id as Id, name as Name, sort as "Order", show as Show, tips as Tips from rank_list_category_prototypes order by sort, id;

-- SelectRankList -> Id int, CategoryId int, KeyName text, Name text, Order int, Show int, ShowFleet int, ShowFriend int, Type int
select l.id as Id, category_id as CategoryId, keyname as KeyName, l.name as Name, l.id as "Order", l.show as Show, show_fleet as ShowFleet, show_friend as ShowFriend, type as Type
from rank_list_prototypes l join rank_list_category_prototypes c on c.id = category_id order by c.sort, l.id;

-- SelectSeasonPass -> id int, season_pass_id int, name text, picture text, sales text, valid_days int, goods_id int, shop_category_group text, activity_tab_id int, display_items text
select p.id, season_pass_id, p.name, picture, sales, json_extract(i.attributes, '$.valid_days') as valid_days, goods_id, shop_category_group, activity_tab_id, display_items
from season_pass_prototypes p join player_item_prototypes i on i.id = season_pass_id order by p.id;

-- SelectSeasonPassRewards -> id int, level int, level_up_exp int, free_rewards text, paid_rewards text
select season_pass_id as id, level, level_up_exp, free_rewards, paid_rewards from season_pass_level_prototypes order by season_pass_id, level;

-- SelectSprintRaces(?=1) -> desc text
select "desc" from sprint_race_prototypes where id = ?;

-- From the lowest rank.
-- SelectSprintRewards(?=1) -> rank int, point int, reward_items text
select rank, point, reward_items from sprint_rank_prototypes where race_id = ? order by rank desc;
