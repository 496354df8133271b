-- Campaign battles and expeditions.

-- GetPVECampaigns -> Id int, Keyname text, Name text, Detail text
select id as Id, keyname as Keyname, name as Name, detail as Detail from pve_campaign_prototypes order by id;

-- GetPVECampaignNodes -> Id int, CampaignId int, Level int, Keyname text, Name text, Detail text, BattleFieldId int, BattleFieldRangeId int, LocationX int, LocationY int, ShipMax int
select id as Id, campaign_id as CampaignId, level as Level, keyname as Keyname, name as Name, detail as Detail, battle_field_id as BattleFieldId,
    battle_field_range_id as BattleFieldRangeId, location_x as LocationX, location_y as LocationY, ship_max as ShipMax
from pve_campaign_node_prototypes order by campaign_id, level;

-- GetPVECampaignBattleNodes -> id int, campaign_node_id int, degree int, cost text, pass text, first_pass text, pass_campaign text, pass_condition text, fighting_capacity int, day_enter_limit int, ship_types text, use_new_pve_battle text, actions text, location_x int, location_y int, location_z int, radius int, angle int
select id, campaign_node_id, degree, cost, pass, first_pass, pass_campaign, pass_condition, fighting_capacity, day_enter_limit, ship_types,
    use_new_pve_battle, actions, location_x, location_y, location_z, radius, angle
from pve_campaign_battle_prototypes order by id;

-- GetPVEBattleWaves -> BattleId int, WaveIndex int, ShipId int, RobotShipId int, Name text, NationId int, Role text, Model text, LocationX int, LocationY int, LocationZ int, Angle int, Radius int
select battle_id as BattleId, wave as WaveIndex, id as ShipId, robot_ship_id as RobotShipId, name as Name, nation_id as NationId, role as Role, model as Model,
    location_x as LocationX, location_y as LocationY, location_z as LocationZ, angle as Angle, radius as Radius
from pve_battle_wave_prototypes order by battle_id, wave, id;

-- GetPVEBattleShipRewards -> BattleId int, ItemId int
select battle_id as BattleId, item_id as ItemId from pve_battle_drop_prototypes order by battle_id, id;

-- GetAllPveDialog -> Id int, BattleId int, Type text, Wave int, Order int, NpcName text, Align text, Text text
select id as Id, battle_id as BattleId, type as Type, wave as Wave, sort as "Order", npc_name as NpcName, align as Align, text as Text
from pve_dialog_prototypes order by battle_id, type, wave, sort;

-- GetExpeditionPrototype -> id int, campaign_id int, campaign_battle_id int, i18n_name text, duration int, ship_count int, base_condition text, special_condition text, require_value int, condition_value int, base_award text, random_award text, special_award text
select id, campaign_id, campaign_battle_id, i18n_name, duration, ship_count, base_condition, special_condition, require_value, condition_value,
    base_award, random_award, special_award
from expedition_prototypes order by campaign_id, id;

-- GetExpeditionCondition -> id int, condition_type int, condition text, i18n_detail text
select id, condition_type, condition, i18n_detail from expedition_condition_prototypes order by id;
