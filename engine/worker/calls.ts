/** The methods of an object on the other side of a port; every answer is waited for. */
export type Remote<T> = {
	[Name in keyof T]: T[Name] extends (...args: infer Args) => infer Answer
		? (...args: Args) => Promise<Awaited<Answer>>
		: never;
};

interface Port {
	postMessage(message: unknown, transfer: Transferable[]): void;
	addEventListener(
		type: "message",
		listener: (event: MessageEvent) => void,
	): void;
}

type Answer =
	| { answer: number; value: unknown }
	| { answer: number; error: { name: string; message: string } };

type Message = { call: number; method: string; args: unknown[] } | Answer;

/**
 * Lets two threads call each other: `own` answers their calls, in the order in which
 * they came; the result makes calls to them. What an argument or answer owns by nature
 * (a buffer, a canvas, a port, a picture) moves to the other side.
 */
export function connect<Theirs extends object>(
	port: Port,
	own: object,
): Remote<Theirs> {
	const waiting = new Map<number, (answer: Answer) => void>();
	let lastCall = 0;

	const answer = async (call: number, method: string, args: unknown[]) => {
		try {
			const methods = own as Record<string, (...args: unknown[]) => unknown>;
			const value = await methods[method]?.(...args);
			port.postMessage({ answer: call, value }, owned([value]));
		} catch (thrown) {
			const error = thrown instanceof Error ? thrown : new Error(`${thrown}`);
			const { name, message } = error;
			port.postMessage(
				{ answer: call, error: { ...error, name, message } },
				[],
			);
		}
	};

	port.addEventListener("message", ({ data }: MessageEvent<Message>) => {
		if ("call" in data) return void answer(data.call, data.method, data.args);
		waiting.get(data.answer)?.(data);
		waiting.delete(data.answer);
	});

	return new Proxy({} as Remote<Theirs>, {
		get: (_, method: string) =>
			method === "then"
				? undefined
				: (...args: unknown[]) =>
						new Promise((resolve, reject) => {
							const call = ++lastCall;
							port.postMessage({ call, method, args }, owned(args));
							waiting.set(call, (answer) => {
								if ("value" in answer) resolve(answer.value);
								else
									reject(
										Object.assign(
											new Error(answer.error.message),
											answer.error,
										),
									);
							});
						}),
	});
}

function owned(values: unknown[]): Transferable[] {
	return values.filter(
		(value): value is Transferable =>
			value instanceof ArrayBuffer ||
			value instanceof MessagePort ||
			value instanceof ImageBitmap ||
			(typeof OffscreenCanvas !== "undefined" &&
				value instanceof OffscreenCanvas),
	);
}
