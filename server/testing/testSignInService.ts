import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import Provider from "oidc-provider";
import type { SignInKey } from "../settings.ts";

/** What the server asks while it speaks with Google. */
const googlesTokens = "https://oauth2.googleapis.com/token";

/** Whose address the service doesn't vouch for. */
export const unproven = "Una";

/**
 * A service like Google's that runs here, for the app at this address: it has a page to
 * sign in, and a name and a proven address for whoever does. Until `close` this process
 * takes it for Google.
 */
export async function startSignInService(appAddress: string) {
	const server = createServer((request, response) =>
		provider.callback()(request, response),
	).listen(0, "127.0.0.1");
	await new Promise((listening) => server.once("listening", listening));
	const { port } = server.address() as AddressInfo;
	const address = `http://localhost:${port}`;
	const key: SignInKey = { clientId: "klipora", clientSecret: "secret" };
	const provider = new Provider(address, {
		clients: [
			{
				client_id: key.clientId,
				client_secret: key.clientSecret,
				token_endpoint_auth_method: "client_secret_post",
				redirect_uris: [new URL("/api/auth/callback/google", appAddress).href],
			},
		],
		claims: {
			openid: ["sub"],
			email: ["email", "email_verified"],
			profile: ["name"],
		},
		conformIdTokenClaims: false,
		findAccount: (_, accountId) => ({
			accountId,
			claims: async () => ({
				sub: accountId,
				name: accountId,
				email: `${accountId.toLowerCase()}@example.com`,
				email_verified: accountId !== unproven,
			}),
		}),
	});
	const outside = globalThis.fetch;
	globalThis.fetch = (input, init) =>
		String(input) === googlesTokens
			? outside(`${address}/token`, init)
			: outside(input, init);
	return {
		key,
		/** The page that Google's has in its place. */
		signInPage: `${address}/auth`,
		close(): void {
			globalThis.fetch = outside;
			server.closeAllConnections();
			server.close();
		},
	};
}
