-- Battle modes, maps and their rules.

-- SelectBattleMode(?='ranking') -> id int
select id from battle_mode_prototypes where keyname = ?;

-- SelectBattle(?=101) -> id int, battle_mode_id int, mode text, keyname text, name text
select b.id, b.battle_mode_id, m.keyname as mode, f.keyname, f.i18n_name as name
from battle_prototypes b join battle_mode_prototypes m on m.id = b.battle_mode_id join battle_field_prototypes f on f.id = b.battle_field_id
where b.id = ?;

-- SelectBattleModeKeyName(?=101) -> mode text
select m.keyname as mode from battle_prototypes b join battle_mode_prototypes m on m.id = b.battle_mode_id where b.id = ?;

-- SelectBattleTypeAndFieldName(?=101) -> mode text, field text
select m.i18n_name as mode, f.i18n_name as field
from battle_prototypes b join battle_mode_prototypes m on m.id = b.battle_mode_id join battle_field_prototypes f on f.id = b.battle_field_id
where b.id = ?;

-- SelectPVPBattleDuration(?=101) -> battle_time int
select battle_time from battle_prototypes where id = ?;

-- SelectBattleModeOptions(?=1) -> keyname text, value int
select o.keyname, a.value from battle_mode_option_prototypes a join battle_option_prototypes o on o.id = a.battle_option_id
where a.battle_mode_id = ? order by o.id;

-- GetPVPFuelCost -> value int
select value from common_option_prototypes where keyname = 'pvp_fuel_cost';

-- SelectBattleFieldRange -> keyname text, range_x int, range_z int
select keyname, range_x, range_z from battle_field_prototypes order by id;

-- SelectBattleRangeById(?=1) -> center_x int, center_z int, range_x int, range_z int
select center_x, center_z, range_x, range_z from battle_field_range_prototypes where id = ?;

-- GetBattleSceneNameByBattleId(?=1) -> keyname text
select keyname from battle_field_prototypes where id = ?;

-- GetBattleAreaBySceneName(?='Hawaii') -> patrol_points text
select patrol_points from battle_field_prototypes where keyname = ?;

-- GetCaptureInfo(?='Hawaii') -> total_score int, init_score int, capture_area text
select total_score, init_score, capture_area from battle_field_prototypes where keyname = ?;

-- SelectMapName(?='Hawaii') -> NameKey text
select i18n_name as NameKey from battle_field_prototypes where keyname = ?1
union all select name from pve_campaign_prototypes where keyname = ?1;

-- SelectMatchRules(@mode='ladder', @field='Hawaii') -> goal text, capture_rate int, sink_score int, loss_score int, at_time_up text, total_score int, init_score int, capture_area text, flags text
select r.goal, r.capture_rate, r.sink_score, r.loss_score, r.at_time_up, f.total_score, f.init_score, f.capture_area, f.flags
from battle_match_prototypes r join battle_mode_prototypes m on m.id = r.battle_mode_id, battle_field_prototypes f
where m.keyname = @mode and f.keyname = @field;

-- SelectBattleModes -> keyname text, id int, i18n_detail text, i18n_name text
select keyname, id, i18n_detail, i18n_name from battle_mode_prototypes order by id;

-- SelectBattleField(?=1) -> keyname text, i18n_name text
select keyname, i18n_name from battle_field_prototypes where id = ?;

-- SelectMatchTimeout(@battleModeId=1, @roomLevel=1) -> timeout int
select timeout from battle_mode_room_level_prototypes where battle_mode_id = @battleModeId and room_level = @roomLevel;

-- SelectBuffTypes -> id int, type text
select id, type from buff_prototypes order by id;
