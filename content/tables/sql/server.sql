-- What only servers ask.

-- SelectNewPlayerItems -> item_id int, value int
select item_id, value from new_player_prototypes order by rowid;

-- SelectNewbieSteps -> order int, keyName text
select "order", keyName from newbie_step_prototypes order by "order";

-- SelectForbiddenWords -> word text
select word from forbidden_word_prototypes order by rowid;

-- SelectSeasons -> id int, begin_time int, end_time int
select id, begin_time, end_time from season_prototypes where id > 0 order by id;

-- SelectShopGoods -> id int, keyname text, shop_category_id int, item_id int, item_value int, price text, buy_count int, hot_sale int, new int, hide int, duration text
select id, keyname, shop_category_id, item_id, item_value, price, buy_count, hot_sale, new, hide, duration from shop_good_prototypes order by id;

-- SelectRanks -> level int, required_experience int, rewards text
select level, required_experience, rewards from player_rank_prototypes order by level;

-- SelectDailyRewards -> id int, rewards text
select id, rewards from daily_reward_prototypes order by id;

-- SelectAchievementKeys -> id int, keyname text
select id, keyname from achievement_prototypes order by id;

-- SelectTaskRules -> id int, category int, minrank int, condition_type int, condition_val int, reset_type text, after int
select id, category, minrank, condition_type, condition_val, reset_type, "after" from task_prototypes order by id;

-- SelectActivities -> id int, type int, tab_id int, name text, detail text, picture text, link text, target int, value int, begin_time int, duration text
select id, type, tab_id, name, detail, picture, link, target, value, begin_time, duration from activity_prototypes order by id;

-- SelectActivityTexts -> key text, language int, text text
select key, language, text from text_prototypes
where key in (select name from activity_prototypes union select detail from activity_prototypes) order by key, language;
