import type { Crash } from "../../../protocol/usage.ts";

const mostFrames = 20;

/** Of an error only what kind it is and where in the app it came from. */
export function crashOf(
	error: unknown,
	stack: string,
): Pick<Crash, "kind" | "frames"> {
	const name = error instanceof Error ? error.name : typeof error;
	const frames = stack.split("\n").flatMap((line) => {
		const [, place] =
			/\/(built\/[\w.-]+\.js:\d+:\d+)\)?$/.exec(line.trim()) ?? [];
		return place && line.includes(location.origin) ? [place] : [];
	});
	return {
		kind: /^\w{1,50}$/.test(name) ? name : "Error",
		frames: frames.slice(0, mostFrames),
	};
}
