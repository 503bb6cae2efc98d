import { ensureSignedIn, renewSignIn } from "./account/account.ts";
import { askServer } from "./askServer.ts";

/** Asks for what the server only does for those it knows: the user, or a guest. */
export async function askAsVisitor(
	path: string,
	data?: object,
	stop?: AbortSignal,
): Promise<Response> {
	await ensureSignedIn();
	const response = await askServer(path, data, {}, stop);
	if (response.status !== 401) return response;
	await renewSignIn();
	return askServer(path, data, {}, stop);
}
