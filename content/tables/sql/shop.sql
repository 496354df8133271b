-- Shop, VIP levels and sign-in.

-- GetShopCategoryInfo -> id int, keyname text, i18n_name text, is_recharge_shop int, is_limit int, is_random_shop int, show_template text, closed int, shop_id int, immediate_refresh_cost text, default_show text, group text, toolbar text, icon text
select id, keyname, i18n_name, is_recharge_shop, is_limit, is_random_shop, show_template, closed, shop_id, immediate_refresh_cost, default_show, "group", toolbar, icon
from shop_category_prototypes order by sort, id;

-- GetAllMallGoodData(@id=1) -> id int, name text, shop_category text, begin_time int, duration text, buy_count int, i18n_name text, i18n_detail text, icon text, item_id int, item_value int, item_bonus_value int, hot_sale int, new int, price_value int, factor int, currency text, data text, category_good_id int, isSubscribe int, pre_goods text, hide int
select g.id, g.name, c.keyname as shop_category, g.begin_time, g.duration, g.buy_count, g.i18n_name, g.i18n_detail, g.icon, g.item_id, g.item_value,
    g.item_bonus_value, g.hot_sale, g.new, g.price_value, 100 as factor, m.currency, g.data, g.id as category_good_id, g.is_subscribe as isSubscribe, g.pre_goods, g.hide
from mall_good_prototypes g join shop_category_prototypes c on c.id = g.shop_category_id join market_channel_prototypes m on m.id = @id
order by g.id;

-- SelectMarketChannel(?='AndroidStoreCN') -> id int, currency text
select id, currency from market_channel_prototypes where keyname = ?;

-- GetShopRecommendPrototypes -> id int, good_id int, icon text, order int
select type as id, good_id, icon, id as "order" from shop_recommend_prototypes order by type, id;

-- SelctVipLevelsPrototypes -> level int, experience int, reward_item_id int, vip_good_id int
select id as level, experience, reward_item_id, vip_good_id from vip_level_prototypes order by id;

-- SelectVipPrivilege -> id int, privilege_id int, data_type text, vip_level_data text, i18n_description text
select id, id as privilege_id, data_type, vip_level_data, i18n_description from vip_privilege_prototypes order by id;

-- GetSignPrototype -> month int, day int, rewards text
select month, day, rewards from sign_in_prototypes order by month, day;
