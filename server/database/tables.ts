import type { ColumnType, Generated } from "kysely";
import type { CreditKind } from "../../protocol/credits.ts";
import type { JobRoute } from "../../protocol/jobs.ts";
import type { LinkMode } from "../../protocol/mailedLinks.ts";
import type { PlanProduct, Product, Purchase } from "../../protocol/store.ts";
import type { TemplateProject } from "../../protocol/templates/templateProject.ts";
import type {
	TemplateFacts,
	TemplateStatus,
} from "../../protocol/templates/templates.ts";
import type { Reason } from "../credits/ledger.ts";
import type { Lane } from "../jobs/jobQueue.ts";
import type { Notice } from "../notices/notice.ts";

/** What the server keeps besides the accounts, which have tables of their own. */
export interface Tables {
	/** One of theirs, as far as it is read here. */
	user: {
		id: string;
		email: string;
		isAnonymous: boolean | null;
		createdAt: ColumnType<Date, never, never>;
	};
	/** What people tell everybody of themselves. */
	people: {
		owner: string;
		name: Generated<string>;
		line: Generated<string>;
		/** Where everybody finds the photo; a new one for each. */
		photoId: string | null;
		/** A JPEG, as base64. */
		photo: string | null;
	};
	session: { id: string; expiresAt: Date };
	jobs: {
		/** Made by the app. */
		id: string;
		/** The account that it is for. */
		owner: string;
		/** Whose turn it takes: that of its owner, or of all guests of one network. */
		person: string;
		route: JobRoute;
		/** By which the device that has ordered it may cancel it. */
		cancelKey: string | null;
		/** What it may cost, as the user has seen it. */
		agreedPrice: number | null;
		/** What the app has said with it. */
		options: ColumnType<Record<string, unknown>, string, never>;
		/** The files that it works on, by their keys in the store. No two jobs have the same. */
		inputs: ColumnType<Record<string, string>, string, never>;
		status: Generated<number>;
		progress: Generated<number>;
		lane: Lane;
		/** Where it is worked on; without one it waits, unless it has ended. */
		server: string | null;
		/** How often it was begun. */
		turn: Generated<number>;
		/** The key of what it has made. */
		result: string | null;
		createdAt: ColumnType<Date, never, never>;
		startedAt: ColumnType<Date | null, never, Date>;
		changedAt: ColumnType<Date, never, Date>;
	};
	/** Those that work on jobs, as long as they are heard of. */
	servers: {
		id: string;
		/** What they can do. */
		routes: ColumnType<JobRoute[], string, string>;
		heardAt: ColumnType<Date, never, Date>;
	};
	/** What an account has to do with its friends. */
	userCredit: {
		owner: string;
		referralCode: string | null;
		referralCount: Generated<number>;
		hasRedeemed: Generated<boolean>;
	};
	/** Every change of what accounts have to spend, which is their sum. They are only added, never changed. */
	creditLines: {
		id: Generated<string>;
		owner: string;
		kind: CreditKind;
		amount: number;
		reason: Reason;
		request: string;
		/** What it was spent on, or what brought it. */
		subject: string | null;
		bookedAt: ColumnType<Date, never, never>;
	};
	/** What people wanted to buy. */
	purchases: {
		/** Made by the app. */
		id: string;
		owner: string;
		/** As it was for sale then. */
		product: ColumnType<Product, string, never>;
		state: Generated<Purchase["state"]>;
		/** Where it is paid, and how the payment service calls that. */
		page: string | null;
		session: string | null;
		createdAt: ColumnType<Date, never, never>;
	};
	/** Who pays for time, and who did. */
	plans: {
		/** That of the purchase that began it. */
		id: string;
		owner: string;
		/** Its name at the payment service; none when nobody pays. */
		subscription: string | null;
		product: ColumnType<PlanProduct, string, never>;
		isTrial: boolean;
		isEnding: Generated<boolean>;
		isUnpaid: Generated<boolean>;
		/** When the first time that is paid began. */
		paidFrom: Date;
		/** How many have been paid. */
		periods: Generated<number>;
		/** When the time that is paid is over, or the trial. */
		until: Date;
		/** In which language a mail comes before the trial ends; nothing when none shall come. */
		remindIn: string | null;
		remindedAt: Date | null;
	};
	/** How the payment service calls people. Without an owner it has to forget them. */
	customers: { id: string; owner: string | null };
	/** When the payment service was asked last about something: earlier answers are old news. */
	looks: { subject: string; owner: string; number: string };
	/** Who has had a trial: digests of their addresses, which stay when the account goes. */
	trials: { address: string; purchase: string | null };
	/** The files of accounts, by their places in the store. */
	files: {
		/** Copies of a file share it. */
		key: string;
		/** Without one it is waste. */
		owner: string | null;
		/** By which the account knows it; none for what a job needs or has made. */
		path: string | null;
		job: string | null;
		size: number;
		version: string;
		/** Before, it is on its way. */
		isWhole: Generated<boolean>;
		changedAt: ColumnType<Date, never, Date>;
	};
	/** Whom the server gave the gift for new accounts: a digest of the address, which stays when the account goes. */
	welcomed: { address: string };
	/** Who has used whose code for friends, as digests of their addresses, which stay, too. */
	referrals: { invited: string; friend: string };
	templates: {
		/** Made by the app; nobody can guess it. */
		id: string;
		owner: string;
		name: string;
		description: string;
		status: TemplateStatus;
		facts: ColumnType<TemplateFacts, string, never>;
		film: ColumnType<TemplateProject, string, never>;
		/** The keys of its files in the store, by their names. */
		files: ColumnType<Record<string, string>, string, never>;
		/** Counted by the database itself. */
		likes: Generated<number>;
		createdAt: ColumnType<Date, never, never>;
	};
	/** Also of the templates that come with the app, which are not in the table above. */
	templateLikes: { template: string; owner: string; since: Generated<Date> };
	templateSaves: { template: string; owner: string; since: Generated<Date> };
	/** To whom mails went lately, as digests of their addresses. */
	sentMails: { recipient: string; sentAt: Generated<Date> };
	/** What was mailed within the last hour, and still waits to be used. */
	mailedLinks: {
		/** What the link names it by. */
		id: string;
		/** What redeems it. */
		token: string;
		mode: LinkMode;
		email: string;
		/** The digits that stand beside the link. */
		code: string;
		/** How often its browser has typed a code since. */
		tries: Generated<number>;
		/** A digest of the secret of the browser that had it mailed. */
		browser: string | null;
		sentAt: Generated<Date>;
	};
	/** What people tell the operator: of one of the things below, or without any of the app. */
	reports: {
		/** Made by the app: however often it arrives, it is one. */
		id: Generated<string>;
		owner: string;
		/** Something that was made for them, by where it lay on their device. */
		imagePath: string | null;
		template: string | null;
		person: string | null;
		message: Generated<string>;
		/** Where they want to be answered. */
		email: string | null;
		/** What the app has noted, where they sent that along. */
		log: string | null;
		appVersion: string;
		createdAt: Generated<Date>;
	};
	/** By which phones know the server: one pair. */
	pushKeys: { publicKey: string; privateKey: string };
	/** Phones that want to hear of news, by where these are sent. */
	pushPhones: {
		endpoint: string;
		owner: string;
		/** Once that ends, the phone hears nothing. */
		session: string;
		p256dh: string;
		auth: string;
		language: string;
		since: Generated<Date>;
	};
	/** What was used, on phones whose users agree. */
	usageEvents: {
		phone: string;
		version: string;
		name: string;
		parameters: ColumnType<Record<string, string | number>, string, never>;
		at: Date;
	};
	/** What broke there, each once. */
	crashes: {
		/** A digest of its kind and places. */
		id: string;
		kind: string;
		/** In our sources, one a line, the innermost first. */
		places: string;
		count: Generated<number>;
		/** The latest time it happened. */
		version: string;
		browser: string;
		steps: ColumnType<string[], string, string>;
		firstAt: Generated<Date>;
		lastAt: Date;
	};
	/** News on their way. */
	pushMessages: {
		id: Generated<string>;
		phone: string;
		notice: ColumnType<Notice, string, never>;
		tries: Generated<number>;
		dueAt: Generated<Date>;
	};
}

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
];
