import type { BrowserContext, Page } from "playwright";
import { startSignInService } from "../server/testing/testSignInService.ts";

/** A service that this phone takes for Google's, for the app at this address. */
export async function openGoogle(phone: BrowserContext, address: string) {
	const google = await startSignInService(address);
	await phone.route("https://accounts.google.com/**", (route) => {
		const { search } = new URL(route.request().url());
		const location = google.signInPage + search;
		return route.fulfill({ status: 302, headers: { location } });
	});
	return google;
}

/** On the service's own pages, until the app is back. */
export async function signInAtGoogle(page: Page, name = "Cleo") {
	await page.getByPlaceholder("Enter any login").fill(name);
	await page.getByPlaceholder("and password").fill("secret");
	await page.getByRole("button", { name: "Sign-in" }).tap();
	await page.getByRole("button", { name: "Continue" }).tap();
}
