-- Ship types, their components and research.

-- SelectShips -> piShipId int, stars int, shipNationId int, familyNationId int, Status text, CanShow text, AccessoryLimit int, gainrate int, goldGainRate int, sailorExpGainRate int, sailorProfGainRate int, maxRoomLevel int, minRoomLevel int, repairRate int, attributes text, minor_type int, i18n_features text, i18n_abstract text, priceBundleId int, stations text
select id as piShipId, stars, nation_id as shipNationId, family_nation_id as familyNationId, status as Status, can_show as CanShow,
    accessory_limit as AccessoryLimit, gain_rate as gainrate, gold_gain_rate as goldGainRate, sailor_exp_gain_rate as sailorExpGainRate,
    sailor_prof_gain_rate as sailorProfGainRate, max_room_level as maxRoomLevel, min_room_level as minRoomLevel, repair_rate as repairRate,
    attributes, minor_type, features as i18n_features, abstract as i18n_abstract, price_bundle_id as priceBundleId, allow_equipped_sailors as stations
from ship_prototypes order by id;

-- SelectShipComponents -> pi_component_id int, pi_ship_id int, order int, status text
select item_id as pi_component_id, ship_id as pi_ship_id, sort as "order", status from item_equip_prototypes order by ship_id, sort;

-- SelectAllItemEquipInfo -> Id int, ShipProtoId int, ItemProtoId int, Status text
select id as Id, ship_id as ShipProtoId, item_id as ItemProtoId, status as Status from item_equip_prototypes order by ship_id, sort;

-- SelecShipUnlokInfo -> ShipProtoId int, UnlockByComponentId int
select ship_id as ShipProtoId, unlock_by_equip_id as UnlockByComponentId from ship_unlock_prototypes order by id;

-- SelecComponentUnlokInfo -> Id int, ComponentId int, UnlockByComponentId int
select id as Id, equip_id as ComponentId, unlock_by_equip_id as UnlockByComponentId from ship_component_unlock_prototypes order by id;

-- GetShipComponentLevelPriceBundle(@ship_proto_id=11001, @component_id=11001022, @level=1) -> price_bundle_id int
select price_bundle_id from ship_component_level_prototypes where ship_id = @ship_proto_id and component_id = @component_id and level = @level;

-- GetShipComponentLevelID(@ship_proto_id=11001, @component_id=11001022, @level=1) -> id int
select id from ship_component_level_prototypes where ship_id = @ship_proto_id and component_id = @component_id and level = @level;

-- GetShipComponentDetailKey(@ship_proto_id=11001, @component_id=11001022) -> key text
select i.detail as key from item_equip_prototypes e join player_item_prototypes i on i.id = e.item_id
where e.ship_id = @ship_proto_id and e.item_id = @component_id;

-- GetSkillEffectInformation(@Id=1) -> ShipPropertyId int, type text, value real
select ship_property_id as ShipPropertyId, type, value from skill_effect_prototypes where id = @Id;

-- GetShipSupplyItemIdById(?=11001) -> consume_limit text
select consume_limit from ship_prototypes where id = ?;

-- GetShipSupplyItemIdByConsumeInit(?=11001) -> consume_init text
select consume_init from ship_prototypes where id = ?;

-- SelectRobotShip(?=900001) -> template_robot_ship_id int, pi_ship_id int, ship_decoration_id int
select template_robot_ship_id, pi_ship_id, ship_decoration_id from robot_ship_prototypes where id = ?;

-- SelectRobotShipProperties(?=900001) -> ship_property_id int, value real
select ship_property_id, value from robot_ship_property_prototypes where robot_ship_id = ?;
