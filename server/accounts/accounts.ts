import { betterAuth } from "better-auth";
import { APIError, createAuthMiddleware } from "better-auth/api";
import { getMigrations } from "better-auth/db/migration";
import { anonymous, magicLink } from "better-auth/plugins";
import type { Database } from "../database/database.ts";
import type { SendMail } from "../mail/sendMail.ts";
import type { Settings } from "../settings.ts";

/** Where requests carry the address of whoever sent them. */
export const clientHeader = "x-client-address";

export interface AccountEvents {
	/** A guest signed in to an account: everything of the guest's is the account's now. */
	joined(guest: string, account: string): Promise<void>;
	deleted(account: string): Promise<void>;
}

export type Accounts = Awaited<ReturnType<typeof openAccounts>>;

/** Guests, and people who sign in by a link in a mail, a password or another service. */
export async function openAccounts(
	settings: Settings,
	database: Database,
	sendMail: SendMail,
	events: AccountEvents,
) {
	/** Mails lead into the app, which asks for the account itself: whoever only looks at a link uses nothing up. */
	const linkTo = (mode: string, token: string) => {
		const link = new URL(settings.address);
		link.searchParams.set("mode", mode);
		link.searchParams.set("oobCode", token);
		return link.href;
	};
	const accounts = betterAuth({
		baseURL: settings.address,
		basePath: "/api/auth",
		secret: settings.secret,
		telemetry: { enabled: false },
		rateLimit: { enabled: true },
		advanced: { ipAddress: { ipAddressHeaders: [clientHeader] } },
		database: { db: database, type: "postgres" },
		user: {
			deleteUser: {
				enabled: true,
				afterDelete: ({ id }) => events.deleted(id),
			},
		},
		plugins: [
			anonymous({
				onLinkAccount: ({ anonymousUser, newUser }) =>
					events.joined(anonymousUser.user.id, newUser.user.id),
			}),
			magicLink({
				expiresIn: 3600,
				sendMagicLink: ({ email, token }) =>
					sendMail({
						to: email,
						subject: "Sign in to Klipora",
						text: `Open this link on the device where you asked for it:\n\n${linkTo("signIn", token)}\n\nIt works once, within an hour. If you did not ask for it, ignore this mail.`,
					}),
			}),
		],
		hooks: {
			before: createAuthMiddleware(async ({ path, query, context }) => {
				if (path !== "/magic-link/verify") return;
				// Only for the address that asked: a link from a stranger would sign people in to the stranger's account.
				const link = await context.internalAdapter.findVerificationValue(
					`magic-link:${query?.token}`,
				);
				const address = link && String(JSON.parse(link.value).email);
				if (address && address.toLowerCase() !== query?.email.toLowerCase())
					throw new APIError("FORBIDDEN", { code: "OTHER_ADDRESS" });
			}),
		},
	});
	const { runMigrations } = await getMigrations(accounts.options);
	await runMigrations();
	return accounts;
}
