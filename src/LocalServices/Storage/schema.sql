-- Facts only: counts, names, ranks and activity are worked out when somebody asks.

create table if not exists users (
  userId text primary key,
  phoneNumber text not null unique,
  email text,
  name text,
  nameKey text unique, -- the name in small letters
  firstName text, lastName text, bio text, instagram text, dollName text, birthday text,
  recommended integer not null default 0, -- place among the recommended users; 0 for none
  created integer not null,
  lastModified integer not null
);

-- Phones that always get the same code; some answer with a fixed error.
create table if not exists test_phones (phoneNumber text primary key, purpose text not null, error text);

create table if not exists tokens (
  hash text primary key,
  userId text not null references users on delete cascade,
  kind text not null,
  expires integer not null
);
-- Holds all but the hash, which has an index of its own: people stay signed in when a page of the table is damaged.
create index if not exists tokens_by_user on tokens (userId, kind, expires);

create table if not exists codes (phoneNumber text not null, code text not null, created integer not null);
create index if not exists codes_by_phone on codes (phoneNumber, created);
create table if not exists sign_ins (
  signInId text primary key,
  userId text not null references users on delete cascade,
  code text,
  wrongCodes integer not null default 0,
  created integer not null
);

create table if not exists settings (name text primary key, value text not null);
create table if not exists gates (name text primary key, value integer not null);
create table if not exists configs (name text primary key, value text not null);
create table if not exists pending (n integer primary key autoincrement, kind text not null, data text not null);
create table if not exists records (
  n integer primary key autoincrement, kind text not null, name text not null, properties text, created integer not null
);
create index if not exists records_by_name on records (kind, name);

create table if not exists avatars (
  avatarId text primary key,
  userId text not null references users on delete cascade,
  status text, gender text, defType text, definition text,
  created integer not null, lastModified integer not null
);
create index if not exists avatars_by_user on avatars (userId);

create table if not exists game_features (
  userId text not null references users on delete cascade,
  gameFeatureId text not null,
  gameFeatureType text not null,
  gameFeatureDefinitionJson text not null,
  primary key (userId, gameFeatureId)
);

create table if not exists wearables (
  wearableId text primary key,
  createdBy text not null, -- who may be gone, while others still have it
  fullAssetName text not null, baseAssetName text, category text, displayName text, description text, tags text,
  wearableDefinition text not null,
  thriftable integer not null default 0,
  iconUrl text,
  icons integer not null default 0, -- how many icons it has had
  created integer not null, lastModified integer not null
);
create index if not exists wearables_by_creator on wearables (createdBy);
-- Databases from before that took designs away together with their maker.
pragma writable_schema = on;
update sqlite_master set sql = replace(sql, 'createdBy text not null references users on delete cascade', 'createdBy text not null') where name = 'wearables';
pragma writable_schema = reset;

-- Permissions to put one object into a user's folder.
create table if not exists upload_keys (hash text primary key, userId text not null references users on delete cascade, path text not null);
-- What avatars, looks, posts, designs and styles name: designs by their ids, objects by their paths. Without a document, it lost one of its
-- names, until somebody has looked whether it was the last.
create table if not exists names (name text not null, document text, userId text not null);
create unique index if not exists names_by_document on names (document, userId, name);
create index if not exists names_by_name on names (name, document, userId);
-- One such row is enough for a name, and none while a document has it.
create trigger if not exists lost_names after update of document on names when new.document is null begin
  delete from names where name = new.name and document is null
    and (rowid <> new.rowid or exists (select 1 from names where name = new.name and document is not null));
end;
create trigger if not exists found_names after insert on names when new.document is not null begin
  delete from names where name = new.name and document is null;
end;

create table if not exists closet_wearables (
  userId text not null references users on delete cascade,
  wearableId text not null references wearables on delete cascade,
  fullAssetName text not null,
  updated integer not null,
  primary key (userId, wearableId)
);
-- With this, no entry is lost when a page of the table is damaged: designs that are in nobody's closet are deleted.
create index if not exists closet_wearables_by_design on closet_wearables (wearableId, userId, fullAssetName);
create table if not exists closet_nfts (
  userId text not null references users on delete cascade,
  guid text not null, nftId text not null, nftSerialNumber text, updated integer not null,
  primary key (userId, guid, nftId)
);
-- Who ever took another user's design into the closet; a withdrawal changes nothing here.
create table if not exists thrifts (
  wearableId text not null references wearables on delete cascade,
  userId text not null references users on delete cascade,
  created integer not null,
  primary key (wearableId, userId)
);

create table if not exists looks (
  seq integer primary key autoincrement,
  lookId text not null unique,
  userId text not null references users on delete cascade,
  animationId text not null, sceneId text not null, avatarDefinition text not null, dollDefinition text,
  thumbnail text, videoClip text, status text not null,
  exportedAt integer, created integer not null, lastModified integer not null
);
create index if not exists looks_by_user on looks (userId, created);
create index if not exists looks_by_thumbnail on looks (thumbnail);
create index if not exists looks_by_video on looks (videoClip);

-- A post shows the look as it was published, with the picture and the video that the look has now.
create table if not exists posts (
  seq integer primary key autoincrement,
  feedId text not null unique,
  lookId text not null unique references looks (lookId) on delete cascade,
  creatorId text not null references users on delete cascade,
  animationId text not null, sceneId text not null, avatarDefinition text not null, dollDefinition text,
  created integer not null
);
create index if not exists posts_by_time on posts (created, seq);
create index if not exists posts_by_creator on posts (creatorId, created, seq);
-- A post is seen, and counts, once its look has a video.
create view if not exists shown_posts as
select * from posts where exists (select 1 from looks where lookId = posts.lookId and videoClip <> '');
create trigger if not exists names_of_avatars after delete on avatars begin update names set document = null where document = old.avatarId; end;
create trigger if not exists names_of_looks after delete on looks begin update names set document = null where document = old.lookId; end;
create trigger if not exists names_of_posts after delete on posts begin update names set document = null where document = old.feedId; end;
create trigger if not exists names_of_designs after delete on wearables begin update names set document = null where document = old.wearableId; end;
create trigger if not exists names_of_styles after delete on game_features begin
  update names set document = null where document = old.userId || '/' || old.gameFeatureId;
end;

create table if not exists likes (
  seq integer primary key autoincrement,
  feedId text not null references posts (feedId) on delete cascade,
  userId text not null references users on delete cascade,
  created integer not null,
  unique (feedId, userId)
);
create table if not exists tags (
  seq integer primary key autoincrement,
  feedId text not null references posts (feedId) on delete cascade,
  userId text not null references users on delete cascade,
  tagType text not null, created integer not null,
  unique (feedId, userId, tagType)
);
create index if not exists tags_by_type on tags (tagType, feedId);

create table if not exists follows (
  followerId text not null references users on delete cascade,
  followeeId text not null references users on delete cascade,
  created integer not null,
  primary key (followerId, followeeId)
);
create index if not exists follows_by_followee on follows (followeeId);
create table if not exists blocks (
  userId text not null references users on delete cascade,
  blockedId text not null references users on delete cascade,
  created integer not null,
  primary key (userId, blockedId)
);
create index if not exists blocks_by_blocked on blocks (blockedId, userId);
-- Who has nothing to do with whom, whichever of them wanted it so.
create view if not exists blocked_pairs (one, other) as
select userId, blockedId from blocks union all select blockedId, userId from blocks;

create table if not exists rewards (
  rewardId text primary key, rewardType text not null, rewardItemId text not null, assetAddress text, totalActionsRequired integer not null
);
create table if not exists reward_progress (
  userId text not null references users on delete cascade,
  rewardId text not null references rewards on delete cascade,
  currentActionsMet integer not null, claimed integer not null default 0,
  completed integer, updated integer not null,
  primary key (userId, rewardId)
);

-- The first time that a user stood among the best ten of a tag.
create table if not exists top_tens (
  userId text not null references users on delete cascade,
  tagType text not null, rank integer not null, outfitCount integer not null, created integer not null,
  primary key (userId, tagType)
);

-- Nobody votes for themself here. Databases from before have others.
drop view if exists leaderboards;
drop view if exists activity;
create view leaderboards as
select tagType, creatorId as userId, count(*) as rates, count(distinct feedId) as outfitCount,
  row_number() over (partition by tagType order by count(*) desc, min(tags.seq)) as rank
from tags join shown_posts using (feedId) where tags.userId <> creatorId
group by tagType, creatorId;

-- What others did around a user, and what the user reached.
create view activity as
select 'TAG' as type, p.creatorId as userId, t.created, t.userId as senderId, t.feedId, t.tagType,
  null as itemId, null as rank, null as outfitCount
from tags t join posts p using (feedId) where t.userId <> p.creatorId
union all
select 'FOLLOW', followeeId, created, followerId, null, null, null, null, null from follows where followerId <> followeeId
union all
select 'LEADERBOARD', userId, created, null, null, tagType, null, rank, outfitCount from top_tens
union all
select 'REWARD', userId, completed, null, null, null, rewardId, null, null from reward_progress where completed is not null
union all
select 'THRIFTING', w.createdBy, t.created, t.userId, null, null, wearableId, null, null from thrifts t join wearables w using (wearableId)
union all
select distinct 'THRIFTINGFEED', w.createdBy, p.created, p.creatorId, feedId, null, null, null, null
from names join posts p on feedId = document join wearables w on wearableId = name where w.createdBy <> p.creatorId;

-- Bought items: what the closet entry with the same number shows.
create table if not exists nfts (
  flowId integer primary key, editionFlowId integer not null, serialNumber integer not null,
  name text not null, description text, creatorName text, imageUrl text
);
-- Databases from before have the answer to each change of a profile.
drop table if exists profile_changes;

create table if not exists agreements (
  userId text not null references users on delete cascade,
  contractId text not null, versionId text not null, event text not null, created integer not null
);
create index if not exists agreements_by_user on agreements (userId, contractId, versionId, event, created);

-- Ids of the helpdesk are short numbers; each kind has its own hundreds.
create table if not exists helpdesk_contacts (id integer primary key, email text unique collate nocase, properties text not null);
create table if not exists helpdesk_tickets (id integer primary key, properties text not null, associations text, created integer not null);
-- The content of a file lies among the media; those of the first versions have it here.
create table if not exists helpdesk_files (id integer primary key, name text not null, content blob not null);
create table if not exists helpdesk_notes (id integer primary key, content text not null);

-- Each holds all of its table, so that nothing is lost when a page of that is damaged: others build on it.
create index if not exists configs_whole on configs (name, value);
create index if not exists rewards_whole on rewards (rewardId, rewardType, rewardItemId, assetAddress, totalActionsRequired);
create index if not exists reward_progress_whole on reward_progress (userId, rewardId, currentActionsMet, claimed, completed, updated);

-- What is new comes last: in damaged databases from before, tables and indexes are found by their order.

-- What every save looks through: patterns wait for the next start.
create index if not exists names_to_check on names (document, name) where document is null and name not like 'users/%/Patterns/%';
-- Designs as they were when others took or saw them, and the ones that their makers changed since.
create table if not exists earlier_designs (wearableId text primary key references wearables on delete cascade, changedId text not null);
-- What makers let others take, also as it was before: it ends when they take the design out of their closet.
create view if not exists offered_designs as
select w.wearableId from wearables w left join earlier_designs using (wearableId) join wearables now on now.wearableId = coalesce(changedId, w.wearableId)
  join closet_wearables c on c.userId = now.createdBy and c.wearableId = now.wearableId
where now.thriftable;
