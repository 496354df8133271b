-- Options, texts, ranks, nations of players.

-- SelectOptions -> keyname text, value int
select keyname, value from common_option_prototypes order by keyname;

-- SeletAllLocalization -> language int, detailKey text, description text
select language, key as detailKey, text as description from text_prototypes order by language;

-- SelectAllNations -> code2b text, name text
select code2b, name from nation_prototypes order by id;

-- SelectRankName(?=1) -> name text
select name from player_rank_prototypes where id = ?;

-- GetHelpPrototypes -> titleid int, i18n_title text, i18n_detail text, icon text, link_prefab text, link_params text, order int
select titleid, i18n_title, i18n_detail, icon, link_prefab, link_params, id as "order" from help_prototypes order by titleid, id;

-- GetMarqueePrototypes -> id int, template_cn text, loop_count int, priority int
select id, template_cn, loop_count, priority from marquee_prototypes order by id;

-- SelectSavePoints -> order int, keyName text, name text
select "order", keyName, name from newbie_step_prototypes order by "order";

-- SelectFeatures -> rank_id int, keyname text, name text
select rank_id, keyname, name from player_rank_unlock_prototypes order by rank_id;

-- SelectFeatureLevel(?='pvp') -> level int
select r.level from player_rank_unlock_prototypes f join player_rank_prototypes r on r.id = f.rank_id where f.keyname = ?;

-- SelectAccountDomain(?='local') -> id int
select id from account_domain_prototypes where keyname = ?;
