-- Families, items, prices and what they are made of.

-- SelectAllShipNation -> Id int, KeyName text, Name text
select id as Id, keyname as KeyName, name as Name from ship_nation_prototypes order by id;

-- SelectAllQualities -> Id int, KeyName text, Name text, Order int, Color text, Detail text
select id as Id, keyname as KeyName, name as Name, id as "Order", color as Color, detail as Detail from quality_prototypes order by id;

-- SelectAllFamilies -> Id int, Order int, KeyName text, Name text
select id as Id, sort as "Order", keyname as KeyName, name as Name from item_family_prototypes order by sort, id;

-- SelectAllSubFamilies -> Id int, Order int, KeyName text, Name text, FamilyId int, I18NameKey text
select id as Id, sort as "Order", keyname as KeyName, name as Name, family_id as FamilyId, name as I18NameKey
from item_sub_family_prototypes order by sort, id;

-- SelectAllItemProperties -> id int, sub_family_id int, NameKey text, Order int, KeyName text, Name text, QualityId int, Icon text, Detail text, extend int, effect text, prefab text, origin text, buyLimit int, link text, resource text, hideItem int, attributes text, extend_name text, can_modify int
select id, sub_family_id, name as NameKey, sort as "Order", keyname as KeyName, name as Name, quality_id as QualityId, icon as Icon,
    detail as Detail, extend, effect, prefab, origin, buy_limit as buyLimit, link, resource, hide as hideItem,
    attributes, extend_name, can_modify
from player_item_prototypes order by id;

-- SelectAllItemOptionTypes -> Id int, KeyName text, Name text
select id as Id, keyname as KeyName, name as Name from item_option_type_prototypes order by id;

-- SelectAllItemOptionProperties -> Id int, ItemProtoId int, OptionTypeId int, Value int
select id as Id, item_id as ItemProtoId, option_type_id as OptionTypeId, value as Value from item_option_prototypes order by id;

-- SelectAllBundles -> Id int, KeyName text, Name text
select id as Id, keyname as KeyName, keyname as Name from price_bundle_prototypes order by id;

-- SelectAllPrices -> Id int, BundleId int, TypeId int, ItemId int, PriceValue int, PriceType text
select p.id as Id, p.price_bundle_id as BundleId, p.type_id as TypeId, p.item_id as ItemId, p.price as PriceValue, t.keyname as PriceType
from price_prototypes p join price_type_prototypes t on t.id = p.type_id order by p.price_bundle_id, p.id;

-- SelectAllComponentPropertyType -> Id int, KeyName text, NameKey text, Unit text, Order int, Detail text, MaxValue real, CapacityFactor real, Hide int
select id as Id, keyname as KeyName, name as NameKey, unit as Unit, sort as "Order", detail as Detail, max_value as MaxValue,
    capacity_factor as CapacityFactor, hide as Hide
from ship_property_prototypes order by sort, id;

-- SelectAllComponentProperties -> id int, property_values text
select item_id as id, property_values from component_property_prototypes order by item_id;

-- SelectAllExchangeInfo -> Id int, TargetItemId int, ItemId int, Value int
select id as Id, target_item_id as TargetItemId, item_id as ItemId, value as Value from item_exchange_prototypes order by id;

-- SelectAllRecoveryInfo -> ItemId int, GainItemId int, Value int
select item_id as ItemId, gain_item_id as GainItemId, value as Value from item_recovery_prototypes order by id;

-- SelectConsumableItems -> id int, name text, effect text, ItemType int
select i.id, i.name, i.effect, i.sub_family_id as ItemType from player_item_prototypes i
join item_sub_family_prototypes s on s.id = i.sub_family_id join item_family_prototypes f on f.id = s.family_id
where f.keyname = 'battle_consumable' order by i.id;

-- item_package_list -> item_id int, item_value int, item_duration text, target_item_id int
select item_id, item_value, item_duration, target_item_id from item_package_prototypes order by target_item_id, id;

-- SelectPackageAccumulateRewards -> id int, require_count int, rewards text
select pool_id as id, require_count, rewards from package_accumulate_reward_prototypes order by pool_id, require_count;
