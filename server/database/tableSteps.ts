/** Taken in order, each once. Add new ones at the end and leave the others as they are. */
export const tableSteps = [
	`create table jobs (
		id uuid primary key default gen_random_uuid(),
		owner text not null,
		route text not null,
		status integer not null default 0,
		progress real not null default 0,
		"changedAt" timestamptz not null default now()
	)`,
	"create index on jobs (owner)",
	"alter table jobs add input text unique, add paid jsonb",
	"update jobs set input = 'jobs/' || id || '/input'",
	"alter table jobs alter input set not null",
	`create table "userCredit" (
		owner text primary key,
		gift integer not null default 0,
		referral integer not null default 0,
		consumable integer not null default 0,
		subscription integer not null default 0,
		"adReward" integer not null default 0,
		"referralCode" text unique,
		"referralCount" integer not null default 0,
		"hasRedeemed" boolean not null default false
	)`,
	"create table welcomed (address text primary key)",
	// What belongs to an account ends with it.
	...["jobs", '"userCredit"'].flatMap((table) => [
		`delete from ${table} where owner not in (select id from "user")`,
		`alter table ${table} add foreign key (owner) references "user" on delete cascade`,
	]),
	`create table files (
		key text not null,
		owner text references "user" on delete set null,
		path text,
		size double precision not null,
		version text not null,
		"isWhole" boolean not null default false,
		"changedAt" timestamptz not null default now(),
		unique (owner, path, "isWhole")
	)`,
	"create index on files (key)",
	`create table "mailedLinks" (
		id text primary key,
		token text not null,
		mode text not null,
		email text not null,
		code text not null,
		tries integer not null default 0,
		browser text,
		"sentAt" timestamptz not null default now()
	)`,
	"create table referrals (invited text primary key, friend text not null)",
	`insert into referrals
		select encode(sha256(convert_to(lower(email), 'UTF8')), 'hex'), ''
		from "userCredit" join "user" on owner = id where "hasRedeemed"`,
	"create index on referrals (friend)",
	`create table "sentMails" (
		recipient text not null,
		"sentAt" timestamptz not null default now()
	)`,
	'create index on "sentMails" (recipient)',
	`create table servers (
		id uuid primary key,
		routes jsonb not null,
		"heardAt" timestamptz not null default now()
	)`,
	`alter table jobs
		add options jsonb not null default '{}',
		add inputs jsonb,
		add lane text not null default 'quick',
		add server uuid references servers on delete set null,
		add turn integer not null default 0,
		add result text,
		add "createdAt" timestamptz not null default now(),
		add "startedAt" timestamptz`,
	`update jobs set inputs = jsonb_build_object('video', input),
		result = case when status = 200 then 'jobs/' || id || '/result.mp4' end`,
	"alter table jobs alter inputs set not null, drop input",
	"create index on jobs (server)",
	"drop schema if exists pgboss cascade",
	"alter table files add job uuid",
	"create index on files (job)",
	'create index on "session" ("ipAddress")',
	"create index on jobs (lane) where status < 200",
	"alter table jobs add person text",
	"update jobs set person = owner",
	"alter table jobs alter person set not null",
	"create index on jobs (person)",
	`create table "creditLines" (
		id bigint generated always as identity primary key,
		owner text not null references "user" on delete cascade,
		kind text not null,
		amount integer not null,
		reason text not null,
		request text not null,
		subject text,
		"bookedAt" timestamptz not null default now()
	)`,
	'create index on "creditLines" (owner, reason, request)',
	// What open jobs have taken can still come back.
	`insert into "creditLines" (owner, kind, amount, reason, request, subject)
		select owner, taken.key, -taken.value::integer, 'job', id, route
		from jobs, jsonb_each_text(paid) taken
		where status < 200 and taken.value <> '0'`,
	`insert into "creditLines" (owner, kind, amount, reason, request)
		select owner, had.key, had.value::integer - coalesce((
			select sum(amount) from "creditLines" line
			where line.owner = credit.owner and line.kind = had.key
		), 0), 'earlier', ''
		from "userCredit" credit, jsonb_each_text(to_jsonb(credit)) had
		where had.key in
			('gift', 'referral', 'consumable', 'subscription', 'adReward')`,
	`alter table "userCredit" drop gift, drop referral, drop consumable,
		drop subscription, drop "adReward"`,
	"alter table jobs drop paid",
	`create table purchases (
		id uuid primary key,
		owner text not null references "user" on delete cascade,
		product jsonb not null,
		state text not null default 'open',
		page text,
		"createdAt" timestamptz not null default now()
	)`,
	"create index on purchases (owner)",
	`create table plans (
		id uuid primary key,
		owner text references "user" on delete set null,
		product jsonb not null,
		"isTrial" boolean not null,
		"isEnding" boolean not null default false,
		"isUnpaid" boolean not null default false,
		"paidFrom" timestamptz not null,
		periods integer not null default 0,
		until timestamptz not null,
		"remindIn" text,
		"remindedAt" timestamptz
	)`,
	"create index on plans (owner)",
	"create table trials (address text primary key)",
	"delete from plans where owner is null",
	`alter table plans drop constraint plans_owner_fkey,
		alter owner set not null, add subscription text,
		add foreign key (owner) references "user" on delete cascade`,
	"alter table purchases add session text",
	`create table customers (
		id text primary key,
		owner text unique references "user" on delete set null
	)`,
	"create sequence looking",
	`create table looks (
		subject text primary key,
		owner text not null references "user" on delete cascade,
		number bigint not null
	)`,
	`create table reports (
		owner text not null references "user" on delete cascade,
		"imagePath" text not null,
		"appVersion" text not null,
		"createdAt" timestamptz not null default now()
	)`,
	"create index on reports (owner)",
	`create table templates (
		id uuid primary key,
		owner text not null references "user" on delete cascade,
		name text not null,
		description text not null,
		status text not null,
		facts jsonb not null,
		film jsonb not null,
		files jsonb not null,
		likes integer not null default 0,
		"createdAt" timestamptz not null default now()
	)`,
	'create index on templates (owner, "createdAt")',
	`create index on templates ("createdAt", id) where status = 'approved'`,
	`create index on templates (likes, "createdAt", id) where status = 'approved'`,
	...["templateLikes", "templateSaves"].flatMap((table) => [
		`create table "${table}" (
			template uuid,
			owner text references "user" on delete cascade,
			since timestamptz not null default now(),
			primary key (template, owner)
		)`,
		`create index on "${table}" (owner, since)`,
	]),
	// However a like goes: taken back, or with its account.
	`create function "countLikes"() returns trigger language plpgsql as $$
	begin
		update templates set likes = likes + case tg_op when 'INSERT' then 1 else -1 end
			where id = case tg_op when 'INSERT' then new.template else old.template end;
		return null;
	end $$`,
	`create trigger "countLikes" after insert or delete on "templateLikes"
		for each row execute function "countLikes"()`,
	'alter table jobs add "cancelKey" uuid',
	'create index on "creditLines" ("bookedAt") where amount = 0',
	"create index on purchases (\"createdAt\") where state <> 'done'",
	`create table people (
		owner text primary key references "user" on delete cascade,
		name text not null default '',
		line text not null default '',
		"photoId" uuid,
		photo text
	)`,
	'create index on people (("photoId"::text))',
	// Whoever looks at somebody sees them change, whatever it is by.
	`create function "tellPerson"() returns trigger language plpgsql as $$
	begin
		perform pg_notify('documents', 'people/' ||
			case tg_op when 'DELETE' then old.owner else new.owner end);
		return null;
	end $$`,
	`create trigger "tellPerson" after insert or update or delete on people
		for each row execute function "tellPerson"()`,
	`create trigger "tellPerson" after insert or delete or update of likes, status
		on templates for each row execute function "tellPerson"()`,
	`alter table reports
		add id uuid primary key default gen_random_uuid(),
		alter "imagePath" drop not null,
		add template uuid references templates on delete cascade,
		add person text references "user" on delete cascade,
		add message text not null default '',
		add email text,
		add log text`,
	"create index on reports (template)",
	"create index on reports (person)",
	`create table "pushKeys" (
		"isOnly" boolean primary key default true check ("isOnly"),
		"publicKey" text not null,
		"privateKey" text not null
	)`,
	`create table "pushPhones" (
		endpoint text primary key,
		owner text not null references "user" on delete cascade,
		session text not null references "session" on delete cascade,
		p256dh text not null,
		auth text not null,
		language text not null,
		since timestamptz not null default now()
	)`,
	'create index on "pushPhones" (owner)',
	'create index on "pushPhones" (session)',
	`create table "pushMessages" (
		id bigint generated always as identity primary key,
		phone text not null references "pushPhones" on delete cascade,
		notice jsonb not null,
		tries integer not null default 0,
		"dueAt" timestamptz not null default now()
	)`,
	'create index on "pushMessages" (phone)',
	'create index on "pushMessages" ("dueAt")',
	'alter table jobs add "agreedPrice" integer',
	"alter table trials add purchase uuid",
	// What people think of a template goes with it.
	`create function "forgetMarks"() returns trigger language plpgsql as $$
	begin
		delete from "templateLikes" where template = old.id;
		delete from "templateSaves" where template = old.id;
		return null;
	end $$`,
	`create trigger "forgetMarks" after delete on templates
		for each row execute function "forgetMarks"()`,
	`create table "usageEvents" (
		phone uuid not null,
		version text not null,
		name text not null,
		parameters jsonb not null,
		at timestamptz not null
	)`,
	'create index on "usageEvents" (at)',
	`create table crashes (
		id text primary key,
		kind text not null,
		places text not null,
		count integer not null default 1,
		version text not null,
		browser text not null,
		steps jsonb not null,
		"firstAt" timestamptz not null default now(),
		"lastAt" timestamptz not null
	)`,
	'create index on crashes ("lastAt")',
	'alter table jobs add "atService" text',
	// What open jobs have taken is booked by their ids.
	"alter table jobs add payment uuid",
	"update jobs set payment = id",
	`alter table jobs alter payment set default gen_random_uuid(),
		alter payment set not null`,
	"alter table templates add submission uuid",
	`create table "soundChecks" (
		id uuid primary key default gen_random_uuid(),
		owner text references "user" on delete set null,
		sound text not null,
		"isAnswered" boolean not null default false,
		song text,
		"askedAt" timestamptz not null default now()
	)`,
	'create index on "soundChecks" (sound)',
	'create index on "soundChecks" ("askedAt")',
	"alter table reports add network text, add picture text",
	// Where guests began: anybody can be many of them, and end their sessions.
	`create table guests (
		id text primary key references "user" on delete cascade,
		network text not null
	)`,
	"create index on guests (network)",
	`create function "noteGuest"() returns trigger language plpgsql as $$
	begin
		insert into guests select new."userId", new."ipAddress" from "user"
			where id = new."userId" and "isAnonymous"
			and new."ipAddress" not in ('', '127.0.0.1')
			on conflict do nothing;
		return null;
	end $$`,
	`create trigger "noteGuest" after insert on "session"
		for each row execute function "noteGuest"()`,
	`insert into guests select "userId", min("ipAddress")
		from "session" join "user" on "user".id = "userId" and "isAnonymous"
		where "ipAddress" not in ('', '127.0.0.1') group by "userId"`,
	"alter table files add arrived double precision",
	`create function "tellEndedSession"() returns trigger language plpgsql as $$
	begin
		perform pg_notify('endedSessions', old.id);
		return null;
	end $$`,
	`create trigger "tellEndedSession" after delete on "session"
		for each row execute function "tellEndedSession"()`,
	'alter table jobs add "isReceived" boolean not null default false',
	// Until when all that the payment service has told is booked.
	`create table "paymentNews" (
		"isOnly" boolean primary key default true check ("isOnly"),
		"heardUntil" timestamptz not null
	)`,
	// Whose account had to be found again may be two people there.
	"alter table customers drop constraint customers_owner_key",
	"create index on customers (owner)",
	'alter table "usageEvents" add tier text',
	'alter table templates add "madeOf" uuid',
];
