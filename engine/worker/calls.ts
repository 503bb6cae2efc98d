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

interface Call {
	call: number;
	method: string;
	args: unknown[];
	/** Which of the arguments are functions, and which signals; they stay on their side. */
	functions: number[];
	signals: number[];
}

type Answer =
	| { answer: number; value: unknown }
	| { answer: number; error: { name: string; message: string } };

type Message =
	| Call
	| Answer
	/** One of a running call's functions is called, or one of its signals aborts. */
	| { during: number; argument: number; args: unknown[] }
	| { during: number; aborted: number };

interface Waiting {
	resolve(value: unknown): void;
	reject(error: unknown): void;
	args: unknown[];
	/** Ends its hold on signals, which may live longer. */
	forget?: AbortController;
}

export interface Connection<Theirs> {
	calls: Remote<Theirs>;
	/** Calls that wait for their answer. */
	readonly running: number;
	/** The other side is gone: whatever waits for it fails. */
	end(reason: Error): void;
}

/**
 * Lets two threads call each other: what `create` makes answers their calls, in the order
 * in which they came; `calls` makes calls to them. What an argument or answer owns by nature
 * (a buffer, a canvas, a port, a picture) moves to the other side. An argument may be a
 * function, which tells how far a call is, or an `AbortSignal`, which stops it.
 */
export function connect<Theirs extends object>(
	port: Port,
	create: (calls: Remote<Theirs>) => object,
	answered: () => void = () => {},
): Connection<Theirs> {
	const waiting = new Map<number, Waiting>();
	const stops = new Map<number, Map<number, AbortController>>();
	let lastCall = 0;
	let ended: Error | undefined;

	const answer = async ({ call, method, args, functions, signals }: Call) => {
		for (const argument of functions)
			args[argument] = (...args: unknown[]) =>
				port.postMessage({ during: call, argument, args }, owned(args));
		const controllers = signals.map((argument) => {
			const controller = new AbortController();
			args[argument] = controller.signal;
			return [argument, controller] as const;
		});
		if (signals.length) stops.set(call, new Map(controllers));
		try {
			if (!own[method]) throw new Error(`There is no "${method}" to call.`);
			const value = await own[method](...args);
			port.postMessage({ answer: call, value }, owned([value]));
		} catch (thrown) {
			const error = thrown instanceof Error ? thrown : new Error(`${thrown}`);
			const { name, message } = error;
			const answer = { answer: call, error: { name, message } };
			try {
				const all = { ...error, name, message };
				port.postMessage({ ...answer, error: all }, []);
			} catch {
				// It holds something that can't leave this thread.
				port.postMessage(answer, []);
			}
		}
		stops.delete(call);
	};

	const settle = (answer: Answer) => {
		const call = waiting.get(answer.answer);
		if (!call) return;
		waiting.delete(answer.answer);
		call.forget?.abort();
		if ("value" in answer) call.resolve(answer.value);
		else
			call.reject(Object.assign(new Error(answer.error.message), answer.error));
		answered();
	};

	port.addEventListener("message", ({ data }: MessageEvent<Message>) => {
		if ("call" in data) void answer(data);
		else if ("answer" in data) settle(data);
		else if ("aborted" in data)
			stops.get(data.during)?.get(data.aborted)?.abort();
		else {
			const report = waiting.get(data.during)?.args[data.argument];
			if (typeof report === "function") report(...data.args);
		}
	});

	const send = (method: string, args: unknown[]) =>
		new Promise((resolve, reject) => {
			if (ended) throw ended;
			const call = ++lastCall;
			const functions = indexesOf(args, (arg) => typeof arg === "function");
			const signals = indexesOf(args, (arg) => arg instanceof AbortSignal);
			const stays = new Set([...functions, ...signals]);
			const sent = args.map((arg, index) =>
				stays.has(index) ? undefined : arg,
			);
			port.postMessage(
				{ call, method, args: sent, functions, signals },
				owned(args),
			);
			// Most calls have none, and a finger that is followed leads to many.
			const forget = signals.length ? new AbortController() : undefined;
			waiting.set(call, { resolve, reject, args, forget });
			for (const index of signals) {
				const signal = args[index] as AbortSignal;
				const abort = () =>
					port.postMessage({ during: call, aborted: index }, []);
				if (signal.aborted) abort();
				else
					signal.addEventListener("abort", abort, { signal: forget?.signal });
			}
		});

	const calls = new Proxy({} as Remote<Theirs>, {
		get: (_, method: string) =>
			method === "then"
				? undefined
				: (...args: unknown[]) => send(method, args),
	});
	const own = create(calls) as Record<string, (...args: unknown[]) => unknown>;

	return {
		calls,
		get running() {
			return waiting.size;
		},
		end(reason) {
			ended = reason;
			for (const { reject, forget } of waiting.values()) {
				forget?.abort();
				reject(reason);
			}
			waiting.clear();
		},
	};
}

function indexesOf(
	args: unknown[],
	matches: (arg: unknown) => boolean,
): number[] {
	return [...args.keys()].filter((index) => matches(args[index]));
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
