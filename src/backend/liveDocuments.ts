import {
	type DocumentNews,
	type DocumentPath,
	type Documents,
	liveAddress,
} from "../../protocol/documents.ts";
import { handleProcessUiError } from "../ui/process/processUi.ts";
import { currentAccount, renewSignIn } from "./account/account.ts";
import { LoginRequiredError } from "./account/accountErrors.ts";
import { CloudOfflineError } from "./storage/cloudStorage.ts";

type Watcher = (document: never) => void;

const watched = new Map<string, Set<Watcher>>();
let connection: EventSource | undefined;
let connecting: ReturnType<typeof setTimeout>;

/**
 * Calls `changed` with a document of the server as it is, and after every change, however
 * often the connection breaks. Returns what ends that.
 */
export function watchDocument<Path extends DocumentPath>(
	path: Path,
	changed: (document: Documents[Path]) => void,
): () => void {
	const watchers = watched.get(path) ?? new Set();
	watched.set(path, watchers.add(changed as Watcher));
	connectIn(0);
	return () => {
		watchers.delete(changed as Watcher);
		if (watchers.size > 0 || !watched.delete(path)) return;
		connectIn(0);
	};
}

/** A document as it is now. */
export function readDocument<Path extends DocumentPath>(
	path: Path,
): Promise<Documents[Path]> {
	return new Promise((done, fail) => {
		const timer = setTimeout(() => {
			stop();
			fail(new CloudOfflineError());
		}, 10_000);
		const stop = watchDocument(path, (document) => {
			clearTimeout(timer);
			stop();
			done(document);
		});
	});
}

// A connection goes on to tell whoever opened it.
currentAccount.listen(() => connectIn(0));

/** Anew for every document that comes or goes, for one connection tells of all. */
function connectIn(ms: number): void {
	clearTimeout(connecting);
	connecting = setTimeout(connect, ms);
}

function connect(): void {
	connection?.close();
	connection = undefined;
	if (watched.size === 0) return;
	const news = new EventSource(liveAddress(watched.keys()));
	connection = news;
	news.onmessage = ({ data }) => {
		const { path, document }: DocumentNews = JSON.parse(data);
		for (const changed of [...(watched.get(path) ?? [])])
			changed(document as never);
	};
	// It connects again by itself, except after an answer of another kind.
	news.onerror = async () => {
		if (news.readyState !== EventSource.CLOSED || news !== connection) return;
		const { changes } = currentAccount;
		await renewSignIn().catch(askToSignIn);
		// Whoever is somebody else now is being connected already.
		const isSame = news === connection && currentAccount.changes === changes;
		if (isSame) connectIn(5000);
	};
}

/** Other failures may pass: the next connection tries again. */
async function askToSignIn(error: unknown): Promise<void> {
	if (error instanceof LoginRequiredError) await handleProcessUiError(error);
}
