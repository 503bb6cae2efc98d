import { betterAuth } from "better-auth";
import { APIError, createAuthMiddleware } from "better-auth/api";
import { getMigrations } from "better-auth/db/migration";
import { anonymous, magicLink } from "better-auth/plugins";
import { sql } from "kysely";
import { browserHeader, type LinkMode } from "../../protocol/mailedLinks.ts";
import { networkOf } from "../calls/networkOf.ts";
import type { Database } from "../database/database.ts";
import type { SendMail } from "../mail/sendMail.ts";
import type { Settings } from "../settings.ts";
import { accountMails } from "./accountMails.ts";
import { accountsLog } from "./accountsLog.ts";
import { DailyLimits } from "./dailyLimits.ts";
import { cookieLifeSec } from "./endedSessions.ts";
import { isUnconfirmed } from "./forgotten.ts";
import { MailedLinks } from "./mailedLinks.ts";
import { Passwords } from "./passwords.ts";
import { WrongPasswords } from "./wrongPasswords.ts";

/** Where requests carry the address of whoever sent them. */
export const clientHeader = "x-client-address";

/** What another service tells of somebody. */
interface ServiceProfile {
	email: string;
	email_verified?: boolean;
}

interface AccountEvents {
	/** A guest signed in to an account: everything of the guest's is the account's now. */
	joined(guest: string, account: string): Promise<void>;
	deleted(account: string): Promise<void>;
}

/** Who asks the server for something. */
export interface Caller {
	id: string;
	/** By which this phone is signed in. */
	session: string;
	email: string;
	/** Whether the address is known to be theirs. */
	isVerified: boolean;
	isGuest: boolean;
	/** From where they ask. */
	network: string;
}

/** Guests, and people who sign in by a link in a mail, a password or another service. */
export async function openAccounts(
	settings: Settings,
	database: Database,
	sendMail: SendMail,
	events: AccountEvents,
) {
	const links = new MailedLinks(
		database,
		accountMails(settings.address, sendMail),
	);
	const passwords = new Passwords();
	const dailyLimits = new DailyLimits();
	const wrongPasswords = new WrongPasswords();
	/** Whoever guesses elsewhere locks nobody out who is signed in here, on whatever phone. */
	async function isAtHome(email: string, network: string): Promise<boolean> {
		const { rows } = await sql<{ address: string | null }>`
			select distinct "ipAddress" as address from "session"
			join "user" on "user".id = "userId" where email = ${email}
		`.execute(database);
		return rows.some(({ address }) => networkOf(address ?? "") === network);
	}
	/** Why a mail that the answer speaks of did not go, by its address. */
	const unsent = new Map<string, APIError>();
	const mailLink = (
		mode: LinkMode,
		email: string,
		token: string,
		request?: Request,
	) =>
		links.send(mode, email, token, request?.headers).catch((error) => {
			const isRefused = error instanceof APIError;
			unsent.set(
				email,
				isRefused
					? error
					: new APIError("SERVICE_UNAVAILABLE", { code: "UNAVAILABLE" }),
			);
			if (!isRefused) throw error;
		});
	/** Whose address it is has signed in: a stranger who signed up with it never could, and has left nothing. */
	async function giveWay(email: string): Promise<void> {
		const { numDeletedRows } = await database
			.deleteFrom("user")
			.where("email", "=", email.toLowerCase())
			.where(isUnconfirmed)
			.executeTakeFirst();
		if (numDeletedRows) await links.forget(email.toLowerCase());
	}
	const accounts = betterAuth({
		baseURL: settings.address,
		basePath: "/api/auth",
		// Whoever tries the app on their own machine may know it by its number.
		trustedOrigins: [settings.address.replace("//localhost", "//127.0.0.1")],
		secret: settings.secret,
		telemetry: { enabled: false },
		logger: { log: accountsLog(settings.address) },
		// Else each is told, also what only comes from an outage.
		onAPIError: { throw: true },
		rateLimit: {
			enabled: true,
			// Phones of one network share its address: each begins as a guest, and may sign up.
			customRules: Object.fromEntries(
				[
					...[
						"/sign-in/anonymous",
						"/sign-in/magic-link",
						"/magic-link/verify",
					],
					...["/sign-up/email", "/request-password-reset"],
					...["/send-verification-email", "/verify-email"],
				].map((path) => [path, { window: 10, max: 100 }]),
			),
		},
		advanced: { ipAddress: { ipAddressHeaders: [clientHeader] } },
		// An account is made whole or not at all, whenever the server is killed.
		database: { db: database, type: "postgres", transaction: true },
		session: {
			// Phones stay signed in while they are used once in a while.
			expiresIn: 365 * 24 * 3600,
			cookieCache: { enabled: true, maxAge: cookieLifeSec },
		},
		user: {
			deleteUser: {
				enabled: true,
				async afterDelete({ id, email }) {
					await links.forget(email);
					await events.deleted(id);
				},
			},
		},
		emailAndPassword: {
			enabled: true,
			password: passwords,
			requireEmailVerification: true,
			revokeSessionsOnPasswordReset: true,
			sendResetPassword: ({ user, token }, request) =>
				mailLink("resetPassword", user.email, token, request),
		},
		emailVerification: {
			sendOnSignUp: true,
			sendOnSignIn: true,
			// Only who has chosen the password can prove the address, so that is safe.
			autoSignInAfterVerification: true,
			async sendVerificationEmail({ user, token }, request) {
				// Whoever comes from another service has one mailed by the app, which can use it.
				if (!request?.headers.has(browserHeader)) return;
				await mailLink("verifyEmail", user.email, token, request);
			},
		},
		socialProviders: Object.fromEntries(
			Object.entries(settings.signInServices).map(([service, key]) => [
				service,
				key && {
					...key,
					async mapProfileToUser(profile: ServiceProfile) {
						if (profile.email_verified) await giveWay(profile.email);
						return {};
					},
				},
			]),
		),
		account: { encryptOAuthTokens: true },
		plugins: [
			anonymous({
				onLinkAccount: ({ anonymousUser, newUser }) =>
					events.joined(anonymousUser.user.id, newUser.user.id),
			}),
			magicLink({
				expiresIn: 3600,
				sendMagicLink: ({ email, token }, context) =>
					links.send("signIn", email, token, context?.headers),
			}),
			links.plugin,
		],
		hooks: {
			before: createAuthMiddleware(async ({ path, body, headers, context }) => {
				const network = headers?.get(clientHeader) ?? "";
				const email = String(body?.email).toLowerCase();
				const isGuessed =
					path === "/sign-in/email" &&
					!wrongPasswords.allows(email) &&
					!(await isAtHome(email, network));
				if (isGuessed || !dailyLimits.allows(path, network))
					throw new APIError("TOO_MANY_REQUESTS", {
						code: "TOO_MANY_REQUESTS",
					});
				const { findUserByEmail } = context.internalAdapter;
				const isKnown = async () =>
					Boolean(await findUserByEmail(String(body?.email)));
				// Nobody shall wait for a mail that never comes.
				if (path === "/sign-up/email" && (await isKnown()))
					throw new APIError("CONFLICT", { code: "USER_ALREADY_EXISTS" });
				if (path === "/sign-up/email")
					await passwords.prepare(String(body?.password));
				if (path === "/request-password-reset" && !(await isKnown()))
					throw new APIError("NOT_FOUND", { code: "USER_NOT_FOUND" });
			}),
			after: createAuthMiddleware(async ({ path, body, context }) => {
				passwords.forget(String(body?.password));
				const email = String(body?.email).toLowerCase();
				const isIn = !(context.returned instanceof APIError);
				if (path === "/sign-in/email" && isIn) wrongPasswords.forget(email);
				const reason = unsent.get(email);
				unsent.delete(email);
				if (reason) throw reason;
			}),
		},
	});
	return accounts;
}

/** Makes the tables of accounts, or what they lack. */
export async function updateAccountTables(
	{ options }: Awaited<ReturnType<typeof openAccounts>>,
	step: Database,
): Promise<void> {
	const database = { db: step, type: "postgres" } as const;
	const { runMigrations } = await getMigrations({ ...options, database });
	await runMigrations();
}
