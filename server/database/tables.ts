import type { ColumnType, Generated } from "kysely";
import type { CreditKind, CreditReason } from "../../protocol/credits.ts";
import type { JobRoute } from "../../protocol/jobs.ts";
import type { LinkMode } from "../../protocol/mailedLinks.ts";
import type { PlanProduct, Product, Purchase } from "../../protocol/store.ts";
import type { TemplateProject } from "../../protocol/templates/templateProject.ts";
import type {
	TemplateFacts,
	TemplateStatus,
} from "../../protocol/templates/templates.ts";
import type { Lane } from "../jobs/jobQueue.ts";
import type { Notice } from "../notices/notice.ts";

/** What the server keeps besides the accounts, which have tables of their own. */
export interface Tables {
	/** One of theirs, as far as it is read here. */
	user: {
		id: string;
		email: string;
		emailVerified: boolean;
		isAnonymous: boolean | null;
		createdAt: ColumnType<Date, never, never>;
	};
	/** The guests whose network is known, where they began. */
	guests: { id: string; network: string };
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
		/** What its price is booked by: the ledger stays, and an id may come again once its job is forgotten. */
		payment: Generated<string>;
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
		/** What the operator's service calls the work that it does for it; empty where it has no name. */
		atService: string | null;
		/** The key of what it has made. */
		result: string | null;
		/** Whoever has ordered it has that by now. */
		isReceived: Generated<boolean>;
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
	/** Every change of what accounts have to spend, which is their sum. They are only added, never changed; old ones that have come back go. */
	creditLines: {
		id: Generated<string>;
		owner: string;
		kind: CreditKind;
		amount: number;
		reason: CreditReason;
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
	/** Until when all that the payment service has told is booked: one line. */
	paymentNews: { isOnly: Generated<boolean>; heardUntil: Date };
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
		/** So much of it had come when it paused; until it goes on it takes no more room. */
		arrived: number | null;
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
		/** The template that its film was made of. */
		madeOf: string | null;
		/** The wish to show it to everybody that is being looked into. */
		submission: string | null;
		/** Counted by the database itself. */
		likes: Generated<number>;
		createdAt: ColumnType<Date, never, never>;
	};
	/** Also of the templates that come with the app, which are not in the table above. */
	templateLikes: { template: string; owner: string; since: Generated<Date> };
	templateSaves: { template: string; owner: string; since: Generated<Date> };
	/** What the music service was asked, and what it said. */
	soundChecks: {
		id: Generated<string>;
		owner: string | null;
		/** A digest of its beginning. */
		sound: string;
		isAnswered: Generated<boolean>;
		/** Nothing when it is nobody's. */
		song: string | null;
		askedAt: Generated<Date>;
	};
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
		/** Whoever has it is one voice. */
		network: string | null;
		/** Something that was made for them, by where it lay on their device. */
		imagePath: string | null;
		/** How that looks: a small JPEG, as base64. */
		picture: string | null;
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
		/** Whether they had a plan, where any are sold. */
		tier: string | null;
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
