interface CapturedError {
	type: "UncaughtException";
	message: string;
	stackTrace: string;
	timestamp: string;
	severity: "fatal";
}

/** The latest ten that nobody caught, oldest first. */
export const capturedErrors: CapturedError[] = [];

function capture(error: unknown): void {
	capturedErrors.push({
		type: "UncaughtException",
		message: String(error),
		stackTrace: (error instanceof Error && error.stack) || "",
		timestamp: new Date().toISOString(),
		severity: "fatal",
	});
	if (capturedErrors.length > 10) capturedErrors.shift();
}

export function captureErrors(): void {
	addEventListener("error", ({ error, message }) => {
		// Only says that sizes settle with the next picture.
		if (!message.startsWith("ResizeObserver loop")) capture(error ?? message);
	});
	addEventListener("unhandledrejection", ({ reason }) => capture(reason));
}
