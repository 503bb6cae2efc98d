import type { IncomingMessage, ServerResponse } from "node:http";
import type { RemoteConfigValues } from "../protocol/remoteConfig.ts";
import type { Caller } from "./accounts/accounts.ts";
import type { Answers } from "./calls/answerCall.ts";
import type { LiveDocument } from "./documents/liveDocuments.ts";

/**
 * One of the things that the server does for people, with all that belongs to it. The
 * backend only puts the rooms together.
 */
export interface Room {
	/** What the app may ask of it. */
	answers?: Partial<Answers>;
	/** What this caller may watch by this path; nothing when it is no path of this room. */
	documentFor?(caller: Caller, path: string): LiveDocument | undefined;
	/** Addresses below /api/ that it answers itself, whoever asks, by how they begin. */
	addresses?: Record<
		string,
		(
			request: IncomingMessage,
			response: ServerResponse,
			findCaller: () => Promise<Caller | undefined>,
		) => Promise<void>
	>;
	/** What apps need to know of it, whatever the operator wishes. */
	config?(): Promise<Partial<RemoteConfigValues>>;
	/** A guest signed in to an account: everything of the guest's is the account's now. */
	joined?(guest: string, account: string): Promise<void>;
	/** The account has ended: nothing of it stays. Rows that refer to it have gone by themselves. */
	deleted?(account: string): Promise<void>;
	/** The server ends. */
	close?(): Promise<void>;
}
