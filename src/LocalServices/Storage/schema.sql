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
create index if not exists tokens_by_user on tokens (userId);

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
  createdBy text not null references users on delete cascade,
  fullAssetName text not null, baseAssetName text, category text, displayName text, description text, tags text,
  wearableDefinition text not null,
  thriftable integer not null default 0,
  iconUrl text,
  icons integer not null default 0, -- how many icons it has had
  created integer not null, lastModified integer not null
);
create index if not exists wearables_by_creator on wearables (createdBy);

-- Permissions to put one object into a user's folder.
create table if not exists upload_keys (hash text primary key, userId text not null references users on delete cascade, path text not null);
