-- Chat history: these run on the player's own database, in this order. The owner is the account, since several can share a machine.

-- A line is written while the game runs: with a log it need not wait for the disk.
-- LogPlayerData -> journal_mode text
pragma journal_mode = wal;

-- SyncPlayerData
pragma synchronous = normal;

-- CreateTableTextMessages
create table if not exists text_messages (owner text not null, channel integer not null, create_at integer not null, content text not null);

-- CreateTableFleetMessages
create table if not exists fleet_messages (owner text not null, fleet_id integer not null, message text not null);

-- CreateTableFriendMessage
create table if not exists friendMessage (owner text not null, playerId integer not null, targetPlayerId integer not null, createdAt integer not null, message text not null, IsRead integer not null);

-- InsertTextMessage(@owner='1', @channel=3, @create_at=1, @content='00')
insert into text_messages (owner, channel, create_at, content) values (@owner, @channel, @create_at, @content);

-- InsertFleetMessage(@owner='1', @fleet_id=1, @message='00')
insert into fleet_messages (owner, fleet_id, message) values (@owner, @fleet_id, @message);

-- InsertFriendMessage(@owner='1', @playerId=1, @targetPlayerId=2, @createdAt=1, @message='00', @isRead=0)
insert into friendMessage (owner, playerId, targetPlayerId, createdAt, message, IsRead) values (@owner, @playerId, @targetPlayerId, @createdAt, @message, @isRead);

-- SelectTextMessagesByChannelAndId(@owner='1', @channel=3, @count=10) -> content text
select content from (select rowid as line, create_at, content from text_messages where owner = @owner and channel = @channel order by create_at desc, rowid desc limit @count)
order by create_at, line;

-- SelectFleetMessages(@owner='1', @fleet_id=1, @count=10) -> message text
select message from (select rowid as line, message from fleet_messages where owner = @owner and fleet_id = @fleet_id order by rowid desc limit @count) order by line;

-- SelectMessages(@owner='1', @count=10) -> playerId int, targetPlayerId int, createdAt int, message text, isRead int
select playerId, targetPlayerId, createdAt, message, IsRead as isRead
from (select rowid as line, * from friendMessage where owner = @owner order by rowid desc limit @count) order by line;

-- ReadFriendMessages(@owner='1', @playerId=1)
update friendMessage set IsRead = 1 where owner = @owner and playerId = @playerId and IsRead = 0;

-- ClearTextMessagesByChannel(@owner='1', @channel=3, @count=10)
delete from text_messages where owner = @owner and channel = @channel
and rowid not in (select rowid from text_messages where owner = @owner and channel = @channel order by create_at desc, rowid desc limit @count);

-- RemoveFleetMessages(@owner='1')
delete from fleet_messages where owner = @owner;
