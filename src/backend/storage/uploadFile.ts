import { partSize, storeIsClosed } from "../../../protocol/uploads.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { CloudTimeoutError } from "../askServer.ts";
import {
	CloudFunctionException,
	callCloudFunction,
} from "../callCloudFunction.ts";
import { CloudOfflineError } from "./cloudStorage.ts";

/** So many times in a row without one more part there. */
const tries = 3;

/** Nothing was sent for so long: the connection is broken. A slow phone keeps minutes of it on its way. */
const longestSilenceMs = 600_000;

/**
 * Sends a file to the signed-in user's own ones on the server. It goes on where an
 * earlier call with the same path and version has stopped, however long ago that was today.
 */
export async function uploadFile(
	path: string,
	file: Blob,
	signal: AbortSignal,
	onProgress: (share: number) => void,
	version = "",
): Promise<void> {
	const upload = { path, size: file.size, version };
	let refused: number | undefined;
	for (let failures = 0; failures < tries; failures++) {
		if (failures) await pause(1000 * 2 ** (failures - 1), signal);
		signal.throwIfAborted();
		try {
			// An address that has grown old is refused once; the next one works.
			if (refused && failures > 1)
				await callCloudFunction("files_check", { refused });
			refused = undefined;
			const { urls } = await callCloudFunction("s3_upload_url", upload);
			const missing = Object.entries(urls).map(([number, address]) => {
				const start = (Number(number) - 1) * partSize;
				return { address, part: file.slice(start, start + partSize) };
			});
			let sent = file.size;
			for (const { part } of missing) sent -= part.size;
			for (const { address, part } of missing) {
				await put(address, part, signal, (loaded) =>
					onProgress((sent + loaded) / file.size),
				);
				sent += part.size;
				failures = 0;
			}
			await callCloudFunction("s3_upload_finish", upload);
			return;
		} catch (error) {
			signal.throwIfAborted();
			if (error instanceof CloudFunctionException)
				if (error.code === "storage-full")
					throw new UserMessageError(appStrings.noSpaceOnServer);
				else if (error.code === storeIsClosed)
					throw new UserMessageError(appStrings.serverTakesNoFiles);
			if (error instanceof RefusedError) refused = error.status;
			else if (!isWithoutConnection(error)) throw error;
		}
	}
	throw new CloudOfflineError();
}

export const isWithoutConnection = (error: unknown) =>
	error instanceof CloudOfflineError || error instanceof CloudTimeoutError;

export function pause(ms: number, signal: AbortSignal): Promise<unknown> {
	return new Promise((done) => {
		const timer = setTimeout(done, ms);
		signal.addEventListener("abort", () => done(clearTimeout(timer)), {
			once: true,
		});
	});
}

/** The server's store has understood, and does not take it. */
class RefusedError extends Error {
	constructor(readonly status: number) {
		super(`The store answered ${status}`);
	}
}

const isRefusal = (status: number) =>
	status >= 400 && status < 500 && status !== 408 && status !== 429;

/** Only this old way of asking tells how far it is. */
function put(
	address: string,
	part: Blob,
	signal: AbortSignal,
	onProgress: (bytes: number) => void,
): Promise<void> {
	return new Promise((done, fail) => {
		const request = new XMLHttpRequest();
		const stop = () => request.abort();
		request.open("PUT", address);
		let silence: ReturnType<typeof setTimeout>;
		request.upload.onloadstart = request.upload.onprogress = ({ loaded }) => {
			clearTimeout(silence);
			silence = setTimeout(stop, longestSilenceMs);
			onProgress(loaded);
		};
		request.onloadend = () => {
			clearTimeout(silence);
			signal.removeEventListener("abort", stop);
			const { status } = request;
			if (status >= 200 && status < 300) done();
			else
				fail(
					isRefusal(status)
						? new RefusedError(status)
						: new CloudOfflineError(),
				);
		};
		signal.addEventListener("abort", stop);
		if (signal.aborted) done();
		else request.send(part);
	});
}
