import { CloudOfflineError } from "../storage/cloudStorage.ts";

const tries = 4;

/** Puts a file where a signed address leads, again when the connection breaks. */
export async function uploadFile(
	address: string,
	file: Blob,
	signal: AbortSignal,
	onProgress: (share: number) => void,
): Promise<void> {
	for (let tried = 1; ; tried++) {
		const status = await put(address, file, signal, onProgress);
		signal.throwIfAborted();
		if (status >= 200 && status < 300) return;
		if (status > 0 && status < 500)
			throw new Error(`The server refused the file: ${status}`);
		if (tried === tries) throw new CloudOfflineError();
		await new Promise((done) => setTimeout(done, 1000 * 2 ** (tried - 1)));
	}
}

/** The answer's status, or 0 without an answer. Only this old way tells how far an upload is. */
function put(
	address: string,
	file: Blob,
	signal: AbortSignal,
	onProgress: (share: number) => void,
): Promise<number> {
	return new Promise((done) => {
		const request = new XMLHttpRequest();
		const stop = () => request.abort();
		request.open("PUT", address);
		request.upload.onprogress = ({ loaded, total }) =>
			onProgress(loaded / total);
		request.onloadend = () => {
			signal.removeEventListener("abort", stop);
			done(request.status);
		};
		signal.addEventListener("abort", stop);
		if (signal.aborted) done(0);
		else request.send(file);
	});
}
