import { accessSync, constants, mkdirSync } from "node:fs";
import { join, resolve } from "node:path";
import type { SignInService } from "../protocol/remoteConfig.ts";
import type { Bucket } from "./files/s3Store.ts";
import { keptSecret } from "./keptSecret.ts";
import { sentenceOf } from "./outages.ts";
import type { MeasuringService } from "./usage/passOn.ts";

export interface SignInKey {
	clientId: string;
	clientSecret: string;
}

/** A server with models that make new pictures, films or texts out of what people have. */
export interface AiService {
	/** What comes before `/v1/…`. */
	address: string;
	key?: string;
	/** The models that are named there; without a name it chooses itself. */
	models: Partial<Record<"image" | "film" | "speech", string>>;
}

/** What lets people pay by a payment service. */
export interface PaymentKeys {
	key: string;
	/** Signs what the service tells us. */
	messageSecret: string;
	address: string;
}

/** A service that knows whose song somebody's sound is. */
export interface MusicKey {
	key: string;
	address: string;
}

/** What the server's surroundings decide. What is missing switches off just what needs it. */
export interface Settings {
	port: number;
	/** Where people reach the app. */
	address: string;
	/** What the server keeps itself: its database, files and mails. */
	folder: string;
	/** An S3 store for people's files; without one they lie in the folder. */
	bucket?: Bucket;
	/** A PostgreSQL server; without one the database lies in the folder. */
	databaseUrl?: string;
	/** Whoever has it can act for anybody. */
	secret: string;
	/** Without a mail server mails lie in the folder. */
	mailServer?: string;
	mailSender: string;
	/** Who hears by mail of what people report; without it that only lies in the database. */
	operatorMail?: string;
	/** Other services that people can sign in with, each by its key for this server. */
	signInServices: Partial<Record<SignInService, SignInKey>>;
	/** What a new account may spend on the server's work; without it that costs nothing. */
	welcomeGift: number;
	/** Without them nothing is for sale. */
	payments?: PaymentKeys;
	/** All is sold without them, too, and nobody pays. */
	triesTill: boolean;
	/** Without it the app leaves out what only such models can do. */
	aiService?: AiService;
	/** What this machine works on for people, by how its routes begin; without it on everything. */
	jobs?: readonly string[];
	/** A key of the GIF service; without one the app shows its own stickers. */
	gifKey?: string;
	gifService: string;
	/** Where notices may go besides the browsers' own services; for tests. */
	pushService?: string;
	/** Without one, templates for everybody have none but the app's own music. */
	music?: MusicKey;
	/** Learns what people use, if they agree. */
	measuring?: MeasuringService;
	/** The folder of the built app, whose source maps make crashes readable. */
	app?: string;
}

/** Something that whoever starts the server has written wrongly. */
export class SettingError extends Error {}

export function readSettings(env = process.env): Settings {
	checkAddresses(env);
	for (const [one, other] of inseparable)
		if (!env[one] !== !env[other])
			throw new SettingError(`${one} and ${other} need each other`);
	const port = wholeNumber(env, "PORT", 8080);
	if (port < 1 || port > 65535)
		throw new SettingError("PORT must be between 1 and 65535");
	const folder = ownFolder(env);
	return {
		port,
		address: publicAddress(env) ?? `http://localhost:${port}`,
		folder,
		bucket: env.S3_URL
			? {
					address: env.S3_URL,
					accessKeyId: env.AWS_ACCESS_KEY_ID ?? "",
					secretAccessKey: env.AWS_SECRET_ACCESS_KEY ?? "",
					region: env.AWS_REGION || undefined,
				}
			: undefined,
		databaseUrl: env.DATABASE_URL || undefined,
		secret: givenSecret(env) ?? ownSecret(folder),
		mailServer: env.SMTP_URL || undefined,
		mailSender: env.MAIL_SENDER || "Klipora <hello@localhost>",
		operatorMail: env.OPERATOR_MAIL || env.MAIL_SENDER || undefined,
		signInServices: {
			google: signInKey(env.GOOGLE_CLIENT_ID, env.GOOGLE_CLIENT_SECRET),
			facebook: signInKey(env.FACEBOOK_CLIENT_ID, env.FACEBOOK_CLIENT_SECRET),
		},
		welcomeGift: wholeNumber(env, "FREE_CREDITS", 0),
		payments: paymentKeys(env),
		triesTill: yesOrNo(env, "TRY_TILL"),
		aiService: env.AI_URL
			? {
					address: env.AI_URL.replace(/(\/v1)?\/*$/, ""),
					key: env.AI_KEY || undefined,
					models: {
						image: env.AI_IMAGE_MODEL || undefined,
						film: env.AI_FILM_MODEL || undefined,
						speech: env.AI_SPEECH_MODEL || undefined,
					},
				}
			: undefined,
		jobs: env.JOBS ? jobsNamed(env.JOBS) : undefined,
		gifKey: env.GIPHY_API_KEY || undefined,
		gifService: env.GIPHY_URL || "https://api.giphy.com",
		pushService: env.PUSH_URL || undefined,
		music: env.AUDD_API_TOKEN
			? {
					key: env.AUDD_API_TOKEN,
					address: env.AUDD_URL || "https://api.audd.io/",
				}
			: undefined,
		measuring:
			env.GOOGLE_ANALYTICS_ID && env.GOOGLE_ANALYTICS_SECRET
				? {
						id: env.GOOGLE_ANALYTICS_ID,
						secret: env.GOOGLE_ANALYTICS_SECRET,
						address:
							env.GOOGLE_ANALYTICS_URL || "https://www.google-analytics.com",
					}
				: undefined,
	};
}

/** People would pay, sign in or be counted, and nothing would come of it. */
const inseparable = [
	["STRIPE_SECRET_KEY", "STRIPE_WEBHOOK_SECRET"],
	["GOOGLE_CLIENT_ID", "GOOGLE_CLIENT_SECRET"],
	["FACEBOOK_CLIENT_ID", "FACEBOOK_CLIENT_SECRET"],
	["GOOGLE_ANALYTICS_ID", "GOOGLE_ANALYTICS_SECRET"],
] as const;

function ownFolder(env: NodeJS.ProcessEnv): string {
	const folder = resolve(env.DATA_FOLDER || "data");
	try {
		mkdirSync(folder, { recursive: true });
		accessSync(folder, constants.W_OK);
	} catch (error) {
		throw new SettingError(
			`DATA_FOLDER must name a folder that this user can write to: ${sentenceOf(error)}`,
		);
	}
	return folder;
}

function givenSecret({ SECRET }: NodeJS.ProcessEnv): string | undefined {
	if (SECRET && SECRET.length < 32)
		// People stay signed in by it: a server that has run with it goes on.
		console.warn(
			"SECRET should have at least 32 characters: whoever guesses it can act for anybody. With another one, all sign in again.",
		);
	return SECRET || undefined;
}

function ownSecret(folder: string): string {
	const file = join(folder, "secret");
	let secret: string | undefined;
	try {
		secret = keptSecret(file);
	} catch (error) {
		throw new SettingError(
			`${file} can't be read or written: ${sentenceOf(error)}`,
		);
	}
	if (secret) return secret;
	throw new SettingError(
		`${file} is damaged: bring it back from a backup. Without it a new one is made, which signs everybody out`,
	);
}

/** Elsewhere browsers let no page store films, nor do much else that the app needs. */
const secure =
	/^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1|\[::1\])(:|\/|$))/i;

function publicAddress({ PUBLIC_URL }: NodeJS.ProcessEnv): string | undefined {
	if (!PUBLIC_URL) return undefined;
	if (!secure.test(PUBLIC_URL))
		throw new SettingError("PUBLIC_URL must begin with https://");
	const { origin, href } = URL.parse(PUBLIC_URL) ?? {};
	if (!origin || href !== `${origin}/`)
		throw new SettingError(
			"PUBLIC_URL must be an address alone, such as https://example.com",
		);
	return origin;
}

function wholeNumber(
	env: NodeJS.ProcessEnv,
	name: string,
	usual: number,
): number {
	const text = env[name] || String(usual);
	if (!/^\d{1,9}$/.test(text))
		throw new SettingError(`${name} must be a whole number, not "${text}"`);
	return Number(text);
}

function yesOrNo(env: NodeJS.ProcessEnv, name: string): boolean {
	const text = env[name] || "no";
	if (/^(1|on|true|yes)$/i.test(text)) return true;
	if (/^(0|off|false|no)$/i.test(text)) return false;
	throw new SettingError(`${name} must be "yes" or "no", not "${text}"`);
}

const web = { start: /^https?:\/\/[^/]/, example: "https://…" };
const addresses = {
	S3_URL: web,
	AI_URL: web,
	DATABASE_URL: {
		// Also the two ways of naming a socket.
		start: /^(postgres(ql)?:\/\/|socket:|\/)/,
		example: "postgres://…",
	},
	SMTP_URL: { start: /^smtps?:\/\/[^/]/, example: "smtp://…" },
};

/** They hold passwords: none is repeated in a log. */
function checkAddresses(env: NodeJS.ProcessEnv): void {
	for (const [name, { start, example }] of Object.entries(addresses))
		if (env[name] && !start.test(env[name]))
			throw new SettingError(`${name} must begin like ${example}`);
	for (const name of ["MAIL_SENDER", "OPERATOR_MAIL"])
		if (env[name] && !/[^\s<]@[^\s>]/.test(env[name]))
			throw new SettingError(
				`${name} must hold a mail address, such as "Klipora <hello@example.com>"`,
			);
	if (env.S3_URL && !(env.AWS_ACCESS_KEY_ID && env.AWS_SECRET_ACCESS_KEY))
		throw new SettingError(
			"S3_URL needs AWS_ACCESS_KEY_ID and AWS_SECRET_ACCESS_KEY",
		);
}

function paymentKeys(env: NodeJS.ProcessEnv): PaymentKeys | undefined {
	const key = env.STRIPE_SECRET_KEY;
	const messageSecret = env.STRIPE_WEBHOOK_SECRET;
	if (!key || !messageSecret) return undefined;
	const address = env.STRIPE_URL || "https://api.stripe.com";
	return { key, messageSecret, address };
}

const jobNames = { photos: "/image/", films: "/video/" };

function jobsNamed(names: string): string[] {
	return names.split(/[\s,]+/).map((name) => {
		if (!Object.hasOwn(jobNames, name))
			throw new SettingError(
				`JOBS may name "photos" and "films", not "${name}"`,
			);
		return jobNames[name as keyof typeof jobNames];
	});
}

const signInKey = (clientId?: string, clientSecret?: string) =>
	clientId && clientSecret ? { clientId, clientSecret } : undefined;
