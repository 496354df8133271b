-- Tasks, achievements and activity tabs.

-- SelectTasks -> id int, category int, name text, i18n_name text, i18n_detail text, link text, minrank int, comp_func text, reset_type text, reset_time text, condition_type int, condition_val int, day_of_week int
select id, category, keyname as name, i18n_name, i18n_detail, cast(link as text) as link, minrank, comp_func, reset_type, reset_time, condition_type, condition_val, day_of_week
from task_prototypes order by id;

-- SelecctTaskAndReward -> task_id int, minrank int, rewards text
select task_id, minrank, rewards from task_reward_prototypes order by task_id, minrank;

-- GetAllAchievement -> Id int, link int, pre_achievement_id int, minrank int
select id as Id, link, pre_achievement_id, minrank from achievement_prototypes order by id;

-- GetLevelAchievementItem -> Id int, achievement_id int, level int, target_val int, pre_achievement_level int, reward text, i18n_name text, i18n_detail text, i18n_val_name text, i18n_val_detail text
select l.id as Id, l.achievement_id, l.level, l.target_val, l.pre_achievement_level, l.reward, a.i18n_name, a.i18n_detail, a.i18n_name as i18n_val_name, a.i18n_detail as i18n_val_detail
from achievement_level_prototypes l join achievement_prototypes a on a.id = l.achievement_id order by l.achievement_id, l.level;

-- SelecctActivityTabData -> id int, title text, key_name text, order int, default_show int, tab_bg text, button_bg text, start_at int, end_at int, is_hidden int
select id, title, keyname as key_name, sort as "order", default_show, tab_bg, button_bg, start_at, end_at, is_hidden from activity_tab_prototypes order by sort, id;
