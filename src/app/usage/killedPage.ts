const key = "stepsInSight";

let latest: readonly string[] | undefined;

/**
 * Remembers what the user did for as long as they look at the page. Browsers end pages that
 * take too much memory without a word: then it is still there when the page is loaded again.
 */
export function noteSteps(steps: readonly string[] | undefined): void {
	if (!latest) {
		document.addEventListener("visibilitychange", store);
		addEventListener("pagehide", forget);
	}
	latest = steps;
	store();
}

/** What the user did before the browser ended this page; nothing when it did not. */
export function takeKilledSteps(): string[] | undefined {
	const stored = sessionStorage.getItem(key);
	forget();
	return stored ? JSON.parse(stored) : undefined;
}

function store(): void {
	if (latest && !document.hidden)
		sessionStorage.setItem(key, JSON.stringify(latest));
	else forget();
}

function forget(): void {
	sessionStorage.removeItem(key);
}
