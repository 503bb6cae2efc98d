/** The pages that others open by name; home is always there. */
const appPages = ["page_editor_init", "page_settings"] as const;

export type AppPage = (typeof appPages)[number];

/** The page of a route name such as "/page_settings". */
export function pageFromRouteName(name: string): AppPage | undefined {
	const id = name.startsWith("/") ? name.slice(1) : name;
	return appPages.find((page) => page === id);
}

export function routeNameOf(page: AppPage): string {
	return `/${page}`;
}
