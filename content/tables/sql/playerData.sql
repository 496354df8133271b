-- Chat history and friend messages: these run on the player's own database, in this order.

-- CreateTableTextMessages
create table if not exists text_messages (user_id integer not null, channel integer not null, key integer not null, create_at integer not null, content text not null);

-- CreateTableFleetMessages
create table if not exists fleet_messages (id integer not null, message text not null, fleet_id integer not null);

-- InsertTextMessage(@user_id=1, @channel=3, @key=0, @create_at=1, @content='00')
insert into text_messages (user_id, channel, key, create_at, content) values (@user_id, @channel, @key, @create_at, @content);

-- InsertFleetMessage(@id=1, @message='00', @fleet_id=1)
insert into fleet_messages (id, message, fleet_id) values (@id, @message, @fleet_id);

-- SelectTextMessagesByChannelAndId(@channel=3, @userid=1, @count=10) -> content text
select content from (select rowid as line, create_at, content from text_messages where channel = @channel and user_id = @userid order by create_at desc, rowid desc limit @count)
order by create_at, line;

-- SelectFleetMessages(?=10) -> message text, fleet_id int
select message, fleet_id from (select rowid as line, message, fleet_id from fleet_messages order by rowid desc limit ?) order by line;

-- SelectMessages -> playerId any, targetPlayerId any, createdAt any, message any, IsRead any
select playerId, targetPlayerId, createdAt, message, IsRead from friendMessage order by rowid;

-- ClearTextMessagesByChannel(@channel=3)
delete from text_messages where channel = @channel;

-- RemoveFleetMessages
delete from fleet_messages;
