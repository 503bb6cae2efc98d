import { type ComponentType, type ReactNode, Suspense, use } from "react";
import { appLocale } from "../../l10n/appLocale.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logError } from "../../platform/log/appLog.ts";
import { Spinner } from "../components/Spinner.tsx";
import { inLanguage } from "../overlay/inLanguage.ts";
import { type Layer, layers, type SavedScreen } from "../overlay/layerStack.ts";
import {
	showGenericErrorToast,
	showNetworkErrorNotice,
} from "../overlay/notices.ts";
import { useValue } from "../useNotifier.ts";
import { type AppPage, pageFromRouteName, routeNameOf } from "./appPage.ts";

type RouteArguments = Record<string, unknown>;

/** Makes a page from its arguments, or nothing when they do not fit. */
type RouteBuilder = (args: RouteArguments) => Promise<ReactNode>;

interface RouteOptions {
	/** The part of the app that the page belongs to ("templates", "editor"); none for the app's own. */
	flow?: string | ((args: RouteArguments) => string);
	/** Whether a reload opens it again. Its arguments must be plain data then, but for files, which it does without; and nobody may wait for its result. */
	reopens?: boolean;
	/** The side from which it moves in; the end when absent. */
	from?: "start";
}

const routes = new Map<AppPage, RouteOptions & { builder: RouteBuilder }>();

/** Adds a page unless the route has one; tells whether it was added. */
export function registerRoute(
	route: AppPage,
	builder: RouteBuilder,
	options: RouteOptions = {},
): boolean {
	if (routes.has(route)) return false;
	routes.set(route, { builder, ...options });
	return true;
}

/** A page whose code is fetched when it first opens. Its default export gets the arguments as properties. */
export function lazyScreen<P extends object>(
	load: () => Promise<{ default: ComponentType<P> }>,
): RouteBuilder {
	// Browsers take a moment to import even what is there.
	let loaded: ReturnType<typeof load> | undefined;
	return async (args) => {
		loaded ??= load();
		try {
			const { default: Screen } = await loaded;
			return <Screen {...(args as P)} />;
		} catch (error) {
			loaded = undefined;
			throw error;
		}
	};
}

/** Fetches the code of a page that is likely to open soon. */
export function prepareRoute(route: AppPage, args: RouteArguments = {}): void {
	routes
		.get(route)
		?.builder(args)
		.catch(() => {});
}

/** The part of the app that a page belongs to. */
export function flowOfRoute(
	route: AppPage,
	args: RouteArguments = {},
): string | undefined {
	const flow = routes.get(route)?.flow;
	return typeof flow === "function" ? flow(args) : flow;
}

export const hasRoute = (route: AppPage): boolean => routes.has(route);

/** Opens a page over the current one; resolves with its result when it closes. */
export async function navigateToRoute<R = void>(
	route: AppPage,
	args: RouteArguments = {},
): Promise<R | undefined> {
	return (await openRoute<R>(route, args))?.closed;
}

/** Opens the pages again that were open before a reload. */
export async function reopenScreens(saved: SavedScreen[]): Promise<void> {
	for (const { route, args } of saved) {
		const page = pageFromRouteName(route);
		if (!page || !routes.has(page) || !(await openRoute(page, args))) return;
	}
}

const opening = new Set<AppPage>();

async function openRoute<R>(
	route: AppPage,
	args: RouteArguments,
): Promise<Layer<R> | undefined> {
	const entry = routes.get(route);
	if (!entry) {
		logError(`No screen is registered for ${route}`);
		void showGenericErrorToast();
		return undefined;
	}
	// A second tap before the page is there.
	if (opening.has(route)) return undefined;
	opening.add(route);
	try {
		const page = entry.builder(args);
		// Mostly the page is here within a moment; a slow one opens empty and fills.
		const soon = await Promise.race([page, patience()]);
		if (soon === null || soon === undefined) return undefined;
		return layers.show<R>({
			kind: "screen",
			name: routeNameOf(route),
			saved: entry.reopens ? { route, args: withoutFiles(args) } : undefined,
			from: entry.from,
			// React keeps a fallback for 300 ms, however soon the page comes.
			content:
				soon === "slow" ? (
					<Suspense fallback={<Loading />}>
						<Page page={page} />
					</Suspense>
				) : (
					soon
				),
		});
	} catch (error) {
		logError(`${route} could not be opened`, error);
		// On a first visit, the code of a page may not have come yet.
		void (navigator.onLine
			? showGenericErrorToast()
			: showNetworkErrorNotice());
		return undefined;
	} finally {
		opening.delete(route);
	}
}

const withoutFiles = (args: RouteArguments): RouteArguments =>
	Object.fromEntries(
		Object.entries(args).filter(([, value]) => !(value instanceof Blob)),
	);

function patience(): Promise<"slow"> {
	return new Promise((done) => setTimeout(() => done("slow"), 80));
}

function Page({ page }: { page: Promise<ReactNode> }) {
	useValue(appLocale);
	return inLanguage(use(page));
}

function Loading() {
	return (
		<div
			role="progressbar"
			aria-label={appStrings.processing}
			style={{ display: "grid", placeItems: "center", height: "100%" }}
		>
			<Spinner />
		</div>
	);
}
