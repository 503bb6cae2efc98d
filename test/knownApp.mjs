/** Lets pages start as for people who have opened the app before, and know its tour. */
export const knowTour = (context) =>
	context.addInitScript(() => {
		try {
			localStorage.setItem("tour", "seen");
		} catch {
			// An empty page has no storage.
		}
	});

/** What home shows of somebody's projects, newest first. */
export const projectTiles = (page) =>
	page
		.getByRole("region", { name: "Projects" })
		.locator("button")
		.filter({ hasNotText: "See all" });
