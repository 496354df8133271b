-- Sailors and accessories.

-- LoadSailorNewBieProtoTypes -> id int, type int, quality int, i18n_name text, i18n_detail text, born_icon text, born_title int, born_nation int, born_exp int, skills text, talent int, attributes text
select id, type, quality, i18n_name, i18n_detail, born_icon, born_title, born_nation, born_exp, skills, talent, attributes
from sailor_prototypes order by id;

-- GetSailorPrototypes -> id int, i18n_jobtitle text, department int, quality int, icon text, skills text, effective_positions text, transfer_level int, transfer_cost_item_id int, transfer_cost_item_count int, transfer_sailors text
select id, i18n_jobtitle, department, quality, icon, skills, effective_positions, transfer_level, transfer_cost_item_id, transfer_cost_item_count, transfer_sailors
from sailor_title_prototypes order by id;

-- GetSailorSkillPrototypes -> id int, i18n_description text, effects text, effect_values text
select id, i18n_description, effects, effect_values from sailor_skill_prototypes order by id;

-- GetSailorTalentPrototypes -> id int, level int, i18n_name text, i18n_description text, i18n_dialogue text, icon text, music text, quality int, property int, stations text, effects text, upgrade_required_items text, upgrade_required_proficiency int, upgrade_required_quality int, season_pass_proficiency int, season_pass_point int
select talent_id as id, level, i18n_name, i18n_description, i18n_dialogue, icon, music, quality, property, stations, effects, upgrade_required_items,
    upgrade_required_proficiency, upgrade_required_quality, season_pass_proficiency, season_pass_point
from sailor_talent_prototypes order by talent_id, level;

-- GetSailorUpgradePrototypes -> sailor_level int, formation_number int, required_experience int, battle_exp int, good_battle_exp int, exp_cost_silver int
select level as sailor_level, formation_number, required_experience, battle_exp, good_battle_exp, exp_cost_silver from sailor_level_prototypes order by level;

-- GetSailorNationResetProto -> reset_count int, item_id int, item_value int, season_pass_point int
select id as reset_count, item_id, item_value, season_pass_point from sailor_nation_reset_prototypes order by id;

-- GetSailorTalentResetProto -> quality int, reset_count int, item_id int, item_value int, season_pass_point int
select quality, reset_count, item_id, item_value, season_pass_point from sailor_talent_reset_prototypes order by quality, reset_count;

-- GetSailorTalentBornProto -> quality int, department int, talent_id int, reset_count_section text
select quality, department, talent_id, reset_count_section from sailor_talent_born_prototypes order by quality, department, talent_id;

-- SelectSailorNames -> nation int, text text
select nation, name as text from sailor_name_prototypes order by id;

-- SelectSailorFaces -> nation int, text text
select nation.value as nation, face.portrait as text from sailor_face_prototypes face, json_each(face.nations) nation order by face.id;

-- GetSailoRecoveryProto -> quality int, recovery_items text
select id as quality, recovery_items from sailor_recovery_prototypes order by id;

-- SelecAccessoryEquipInfo -> Id int, AccessoryId int, ShipSubFamilyId int, ShipLevel int, ShipFamilyNationId int
select id as Id, accessory_id as AccessoryId, ship_sub_family_id as ShipSubFamilyId, ship_level as ShipLevel, ship_family_nation_id as ShipFamilyNationId
from accessory_equip_prototypes order by id;

-- SelectAccessoryProperties -> Id int, AccessoryProtoId int, PropertyId int, Value real, ValueType int
select id as Id, accessory_id as AccessoryProtoId, property_id as PropertyId, value as Value, value_type as ValueType from accessory_property_prototypes order by id;

-- SelectAccessoryProperty -> accessory_id int, major_pool text, minor_pool text, first_minor_prop_counts text, major_upgrade_per_x_level int, minor_upgrade_per_x_level int, reset_consume text
select accessory_id, major_pool, minor_pool, first_minor_prop_counts, major_upgrade_per_x_level, minor_upgrade_per_x_level, reset_consume
from accessory_roll_prototypes order by accessory_id;

-- SelectAccessoryPropertyPool -> pool_id int, property_id int, major_property int, allow_upgrade int, create_weights text, upgrade_weights text, extend_data text
select id as pool_id, property_id, major_property, allow_upgrade, create_weights, upgrade_weights, extend_data from accessory_property_pool_prototypes order by id;

-- SelectAccessoryUpgrade -> quality int, level int, use_items_for_upgrade text, get_items_when_sell text
select quality_id as quality, level, use_items_for_upgrade, get_items_when_sell from accessory_upgrade_prototypes order by quality_id, level;

-- SelectPrecisionPartsUpgrade -> level int, maximum_capacity int, use_items_for_upgrade text
select id as level, maximum_capacity, use_items_for_upgrade from precision_parts_box_prototypes order by id;
