/** Whether something was refused because its account has ended, whose phones may not know that yet. */
export const hasNoAccount = (error: unknown): boolean =>
	error instanceof Error &&
	"code" in error &&
	error.code === "23503" &&
	/ is not present in table "(user|session)"/.test(
		String((error as { detail?: string }).detail),
	);
