/** Every screen that others open by name, each with the file that holds it. */
export function registerAppRoutes(): void {
	// registerRoute("page_settings", lazyScreen(() => import("./settings/SettingsScreen.tsx")), { reopens: true });
}
